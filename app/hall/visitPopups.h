/*
 * Declares the tours of what pops up in the hall, each driven through a PhoneVisit.
 */
#pragma once
namespace kx {

class PhoneVisit;

void visitNews(PhoneVisit& visit);
void visitNewcomer(PhoneVisit& visit);
void visitApprentice(PhoneVisit& visit);
void visitInvited(PhoneVisit& visit);
void visitCallers(PhoneVisit& visit);
void visitRevenue(PhoneVisit& visit);

}  // namespace kx
