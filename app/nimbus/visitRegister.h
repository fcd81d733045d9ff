#pragma once

namespace kx {

class PhoneVisit;

void visitRegister(PhoneVisit& visit);  // answers the questions and enters the feed

}  // namespace kx
