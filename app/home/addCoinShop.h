#pragma once
#include <functional>
#include <string>

namespace kx {

class Host;

// The app sells coins on a page of its own, which is not here. Whoever is led there gets some at once, and a note says
// how many he has then.
void addCoinShop(Host& host, const std::string& service, std::function<void(const std::string& note)> say);

}  // namespace kx
