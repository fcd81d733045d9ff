#pragma once

namespace kx {
class Host;
class PhoneVisit;

// The page "gallery": every kind of view in its usual work.
void addGalleryPages(Host& host);
// Looks at each part of it.
void visitGallery(PhoneVisit& visit);

}  // namespace kx
