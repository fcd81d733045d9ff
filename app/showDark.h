#pragma once

namespace kx {

class PhoneVisit;

// The phone is told to look dark, or light again, while its page stands.
void showDark(PhoneVisit& visit, bool dark);

}  // namespace kx
