/*
 * Two scripted walks that picture the pages of single posts.
 */
#pragma once

namespace kx {

class PhoneVisit;

void visitDetail(PhoneVisit& visit);
void visitNearby(PhoneVisit& visit);

}  // namespace kx
