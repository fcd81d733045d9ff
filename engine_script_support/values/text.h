#pragma once
#include <string>

#include "engine_script_support/values/XMATRIX4.h"
#include "engine_script_support/values/XQUATERNION.h"

// How scripts and logs show the values.
namespace kx::engine {

std::string toText(double number);  // 3, not 3.0; at most 14 digits
std::string toText(const XVECTOR2& v);
std::string toText(const XVECTOR3& v);
std::string toText(const XVECTOR4& v);
std::string toText(const XQUATERNION& q);
std::string toText(const XMATRIX3& m);
std::string toText(const XMATRIX4& m);

}  // namespace kx::engine
