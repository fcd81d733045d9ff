/*
 * Scripted walks through the notices and the list of messages.
 */
#pragma once

namespace kx {

class PhoneVisit;

void visitNotices(PhoneVisit& visit);
void visitMessages(PhoneVisit& visit);

}  // namespace kx
