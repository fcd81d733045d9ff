#pragma once

namespace kx {

class PhoneVisit;

void visitChat(PhoneVisit& visit);  // a private chat, and what can be done about it

}  // namespace kx
