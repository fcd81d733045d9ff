#pragma once

namespace kx {

class PhoneVisit;

void visitProfile(PhoneVisit& visit);  // somebody else, then the user himself
void visitRadioHost(PhoneVisit& visit);
void visitMiniCard(PhoneVisit& visit);
void visitMeteors(PhoneVisit& visit);  // the tasks, then the records

}  // namespace kx
