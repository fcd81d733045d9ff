#pragma once
#include <string>

namespace kx {

class Host;

// Gives the phone a gift panel and a gift player that can be seen. The panel asks the service at that address.
void offerGifts(Host& host, const std::string& service);

}  // namespace kx
