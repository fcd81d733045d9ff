/*
 * Fills in a view's settings one call at a time. A setter writes its value into the record that
 * changePlacing(), changeLook(), moving() or handlers() hands out, sets a flag of the view, or
 * passes the value on to a method such as hide(). It then returns the view as Self, so calls chain
 * in the caller's own type. The order within a chain counts, since some setters undo what others
 * have set. All are templates, so their bodies must be visible wherever they are used.
 */
#pragma once
// The setters of HostView, whose header includes this one.

#include "platform/views/HostView.h"

namespace kx {

// Writes the template head, return type and class name; the body follows the macro as ordinary
// code. What comes from Base needs `this->` there, since a base that depends on a template
// parameter is searched only on instantiation.
#define KX_SETTER(...)              \
  template <class Self, class Base> \
  Self& Chained<Self, Base>::__VA_ARGS__

// ---- Size
KX_SETTER(width(Dim width)) {
  // `placed` marks the frame given by placeAt(). Who sets a size or an edge afterwards gives it
  // up: the numbers stay in `frame`, but the flag is off.
  auto& p = this->changePlacing();
  p.width = width, p.widthSet = true, p.placed = false;
  return self();
}
KX_SETTER(height(Dim height)) {
  auto& p = this->changePlacing();
  p.height = height, p.heightSet = true, p.placed = false;
  return self();
}
KX_SETTER(size(Dim width, Dim height)) { return this->width(width).height(height); }
// The comma operator assigns first, then self() is returned. Unlike width(), the limits leave
// `placed` alone.
KX_SETTER(minWidth(double points)) { return this->changePlacing().least.width = points, self(); }
KX_SETTER(minHeight(double points)) { return this->changePlacing().least.height = points, self(); }
KX_SETTER(maxWidth(double points)) { return this->changePlacing().most.width = points, self(); }
KX_SETTER(maxHeight(double points)) { return this->changePlacing().most.height = points, self(); }
KX_SETTER(weight(double share)) { return this->changePlacing().weight = share, self(); }
KX_SETTER(priority(int priority)) { return this->changePlacing().priority = priority, self(); }

// ---- Place
KX_SETTER(left(double distance)) {
  // An edge adds its own bit, so opposite edges can both be bound: left(10).right(20) leaves both
  // bits set, margins of 10 and 20, and own.x at End, as the later call decides.
  auto& p = this->changePlacing();
  p.own.x = Align::Start;
  p.bound |= ViewCore::LeftEdge, p.margin.left = distance, p.placed = false;
  return self();
}
KX_SETTER(top(double distance)) {
  auto& p = this->changePlacing();
  p.own.y = Align::Start;
  p.bound |= ViewCore::TopEdge, p.margin.top = distance, p.placed = false;
  return self();
}
KX_SETTER(right(double distance)) {
  auto& p = this->changePlacing();
  p.own.x = Align::End;
  p.bound |= ViewCore::RightEdge, p.margin.right = distance, p.placed = false;
  return self();
}
KX_SETTER(bottom(double distance)) {
  auto& p = this->changePlacing();
  p.own.y = Align::End;
  p.bound |= ViewCore::BottomEdge, p.margin.bottom = distance, p.placed = false;
  return self();
}
// The shift is kept in margin.left with margin.right at 0, so it replaces horizontal margins set
// before, and a later marginLeft() replaces it. Top and bottom stay bound.
KX_SETTER(centerX(double shift)) {
  auto& p = this->changePlacing();
  p.own.x = Align::Center, p.margin.left = shift, p.margin.right = 0, p.placed = false;
  p.bound &= ~(ViewCore::LeftEdge | ViewCore::RightEdge);
  return self();
}
KX_SETTER(centerY(double shift)) {
  auto& p = this->changePlacing();
  p.own.y = Align::Center, p.margin.top = shift, p.margin.bottom = 0, p.placed = false;
  p.bound &= ~(ViewCore::TopEdge | ViewCore::BottomEdge);
  return self();
}
// Unbinds all edges but keeps the margins: after left(10) the 10 is still in margin.left.
KX_SETTER(gravity(Gravity own)) {
  auto& p = this->changePlacing();
  p.own = own, p.bound = 0, p.placed = false;
  return self();
}
// Changes distances only. `bound` and `own` stay, so unlike left() a margin ties the view to no
// edge.
KX_SETTER(margin(Insets around)) {
  auto& p = this->changePlacing();
  p.margin = around, p.placed = false;
  return self();
}
KX_SETTER(marginLeft(double distance)) {
  auto& p = this->changePlacing();
  p.margin.left = distance, p.placed = false;
  return self();
}
KX_SETTER(marginTop(double distance)) {
  auto& p = this->changePlacing();
  p.margin.top = distance, p.placed = false;
  return self();
}
KX_SETTER(marginRight(double distance)) {
  auto& p = this->changePlacing();
  p.margin.right = distance, p.placed = false;
  return self();
}
KX_SETTER(marginBottom(double distance)) {
  auto& p = this->changePlacing();
  p.margin.bottom = distance, p.placed = false;
  return self();
}
KX_SETTER(padding(Insets inside)) { return this->changePlacing().padding = inside, self(); }
KX_SETTER(contentGravity(Gravity ofChildren)) { return this->changePlacing().ofChildren = ofChildren, self(); }
// Comes after the setters that clear `placed`: width(w).placeAt(frame) keeps the frame,
// placeAt(frame).width(w) turns it off again.
KX_SETTER(placeAt(Rect frame)) {
  auto& p = this->changePlacing();
  p.frame = frame, p.placed = true;
  return self();
}

// ---- Look
KX_SETTER(background(Color color)) {
  // A colour drops an earlier gradient, but a gradient keeps the colour, so the order of the two
  // calls matters.
  auto& look = this->changeLook();
  look.background = color, look.gradient = {};
  return self();
}
KX_SETTER(background(Gradient gradient)) { return this->changeLook().gradient = std::move(gradient), self(); }
KX_SETTER(corner(double radius, std::uint8_t which)) { return this->changeLook().corners = {radius, which}, self(); }
KX_SETTER(border(double width, Color color)) {
  auto& look = this->changeLook();
  look.borderWidth = width, look.borderColor = color;
  return self();
}
KX_SETTER(shadow(Shadow shadow)) { return this->changeLook().shadow = shadow, self(); }
KX_SETTER(clip(bool clips)) {
  // `m_clips` lies outside the record of changeLook(), so the redraw is asked for here.
  this->redraw();
  this->m_clips = clips;
  return self();
}
KX_SETTER(alpha(double alpha)) { return this->moving().alpha = alpha, self(); }
KX_SETTER(hidden(bool hidden)) { return this->hide(hidden), self(); }
KX_SETTER(gone(bool gone)) { return this->leave(gone), self(); }
KX_SETTER(shift(Point by)) { return this->moving().shift = by, self(); }
KX_SETTER(scale(double x, double y)) { return this->moving().scale = {x, y}, self(); }
KX_SETTER(rotate(double degrees)) { return this->moving().degrees = degrees, self(); }
KX_SETTER(anchor(double x, double y)) { return this->moving().anchor = {x, y}, self(); }

// ---- Touch
KX_SETTER(onTap(std::function<void()> handler)) { return this->handlers().tap = std::move(handler), self(); }
KX_SETTER(onLongPress(std::function<void()> handler)) {
  return this->handlers().longPress = std::move(handler), self();
}
KX_SETTER(onBack(std::function<void()> handler)) { return this->handlers().back = std::move(handler), self(); }
// The first call has to copy, as the handler is needed again; the second may move it. Values
// captured in a lambda thus exist twice.
KX_SETTER(onLeave(std::function<void()> handler)) { return onTap(handler).onBack(std::move(handler)); }
KX_SETTER(onTouch(std::function<void(const Touch&)> handler, bool keep)) {
  // Both are set together, so a new handler doesn't inherit the `keep` of the one before.
  auto& handlers = this->handlers();
  handlers.touch = std::move(handler), handlers.keepsTouch = keep;
  return self();
}
KX_SETTER(touchable(bool touchable)) { return this->m_touchable = touchable, self(); }
KX_SETTER(enabled(bool enabled)) { return this->m_enabled = enabled, self(); }
KX_SETTER(swallow(bool swallows)) { return this->m_swallows = swallows, self(); }

#undef KX_SETTER

}  // namespace kx
