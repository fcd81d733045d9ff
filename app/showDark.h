#pragma once

namespace kx {

class PhoneVisit;

// The phone is told to look dark, or as it did at first, while its page stands.
void showDark(PhoneVisit& visit, bool dark);
void visitBothLooks(PhoneVisit& visit);  // a page by itself, light and dark

}  // namespace kx
