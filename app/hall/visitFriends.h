#pragma once
namespace kx {

class PhoneVisit;

void visitFriends(PhoneVisit& visit);

}  // namespace kx
