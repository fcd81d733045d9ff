#pragma once
#include <string>

namespace kx {

class Host;

// Gives the phone hosted games that can be seen and played through, with a quiet table in place of each game's own
// picture. Their makers' server is the service at that address. The app's own centre for them is taken away, so that
// the pages use theirs. Other web pages are a quiet card each.
void offerGames(Host& host, const std::string& service);

}  // namespace kx
