#pragma once
#include "platform/views/Geometry.h"

namespace kx {

class HostView;

// Pages with a dark look name most of their colours only once. These give such a colour its twin for the dark, which
// depends on what is coloured. What has no twin keeps its colour, and so does a pair that a page has made itself.
Color textPair(Color light);
Color groundPair(Color light);

// Takes the glare off a picture in the dark. It lies above whatever the view holds by now.
void addDarkMask(HostView& view, double corner = 0);

}  // namespace kx
