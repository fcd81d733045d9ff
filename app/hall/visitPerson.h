/*
 * Declares the tours of a person's pages, each driven through a PhoneVisit.
 */
#pragma once
namespace kx {

class PhoneVisit;

void visitPerson(PhoneVisit& visit);
void visitNewPerson(PhoneVisit& visit);
void visitSearch(PhoneVisit& visit);
void visitCertification(PhoneVisit& visit);
void visitMall(PhoneVisit& visit);

}  // namespace kx
