#pragma once
#include <functional>
#include <string>

namespace kx {

class Host;

// Many links and buttons lead into the phone app around the pages, which is not here. Each says so in a short note.
void tellOfElsewhere(Host& host, std::function<void(const std::string& note)> say);

}  // namespace kx
