#pragma once

namespace kx {

class PhoneVisit;

void visitProfile(PhoneVisit& visit);  // of somebody else
void visitOwnProfile(PhoneVisit& visit);
void visitRadioHost(PhoneVisit& visit);
void visitMiniCard(PhoneVisit& visit);
void visitMeteors(PhoneVisit& visit);  // the tasks, then the records

}  // namespace kx
