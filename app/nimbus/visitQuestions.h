/*
 * Declares four scripted walks, each driving the PhoneVisit it is given.
 */
#pragma once

namespace kx {

class PhoneVisit;

void visitWorry(PhoneVisit& visit);
void visitWave(PhoneVisit& visit);
void visitVote(PhoneVisit& visit);
void visitListeners(PhoneVisit& visit);

}  // namespace kx
