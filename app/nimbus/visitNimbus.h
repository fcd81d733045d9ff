#pragma once

namespace kx {

class PhoneVisit;

void visitNimbus(PhoneVisit& visit);      // the tabbed feed
void visitNimbusFeed(PhoneVisit& visit);  // the feed of its own
void visitAsVisitor(PhoneVisit& visit);   // the same for somebody who is asked to join
void visitNimbusHot(PhoneVisit& visit);

}  // namespace kx
