#pragma once
#include <string>

namespace kx {
class Host;
class PhoneVisit;

// The page "gallery": most kinds of views in their usual work. `service`: where the game's service answers.
void addGalleryPages(Host& host, const std::string& service);
// Looks at each part of it.
void visitGallery(PhoneVisit& visit);

}  // namespace kx
