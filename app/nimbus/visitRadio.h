#pragma once

namespace kx {

class PhoneVisit;

void visitRadio(PhoneVisit& visit);    // listens to a show
void visitHosting(PhoneVisit& visit);  // finds the radio in the feed and hosts a show

}  // namespace kx
