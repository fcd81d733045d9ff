/*
 * Declares the tours of the boards, each driven through a PhoneVisit.
 */
#pragma once
namespace kx {

class PhoneVisit;

void visitBoards(PhoneVisit& visit);
void visitWeekStars(PhoneVisit& visit);

}  // namespace kx
