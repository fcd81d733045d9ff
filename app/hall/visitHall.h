#pragma once
namespace kx {

class PhoneVisit;

void visitHall(PhoneVisit& visit);

}  // namespace kx
