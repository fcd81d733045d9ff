#pragma once

namespace kx {

class PhoneVisit;

void visitNotices(PhoneVisit& visit);

}  // namespace kx
