#pragma once

namespace kx {

class PhoneVisit;

void visitRadio(PhoneVisit& visit);      // listens to a show
void visitHosting(PhoneVisit& visit);    // finds the radio in the feed and hosts a show
void visitRadioPage(PhoneVisit& visit);  // one of the pages around a show, by itself

}  // namespace kx
