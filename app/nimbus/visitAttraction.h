#pragma once

namespace kx {

class PhoneVisit;

void visitAttraction(PhoneVisit& visit);

}  // namespace kx
