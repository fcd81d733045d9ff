#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"
#include "platform/views/ScrollDrag.h"

namespace kx {

// What scrolls, besides its setters. All lengths are points along its axis.
class ScrollCore : public HostView {
 public:
  ScrollCore();
  ~ScrollCore() override;

  // How far the content has moved up. 0 shows its start; less while it is pulled down, or by the start's inset.
  double offset() const { return m_offset; }
  // The offsets at rest. A list that has not seen its last row yet estimates the second.
  virtual double firstOffset() const;
  virtual double lastOffset() const;
  bool isAtStart(double slack = 0.5) const { return offset() <= firstOffset() + slack; }
  bool isAtEnd(double slack = 0.5) const { return offset() >= lastOffset() - slack; }

  // Stops at the ends.
  void scrollTo(double offset, bool animated = false);
  void scrollToStart(bool animated = false) { scrollTo(firstOffset(), animated); }
  virtual void scrollToEnd(bool animated = false) { scrollTo(lastOffset(), animated); }
  void stopScrolling();
  bool isDragged() const;
  bool isScrolling() const;  // dragged, gliding or on its way to a place

  // One step of a mouse wheel or of two fingers on a pad; positive moves towards the end. True: it moved.
  bool wheel(Point delta);

 protected:
  struct Options {
    Insets inset;
    bool across = false;
    bool enabled = true;
    bool bounces = true;
    bool indicator = true;
  };
  Options m_scroll;
  void hear(int report, const LifeSign& owner, std::function<void(double)> handler);

 private:
  double m_offset = 0;
};

// The setters of everything that scrolls.
template <class Self, class Base>
class ChainedScroll : public Chained<Self, Base> {
 public:
  Self& across(bool horizontal = true);       // downwards unless told
  Self& scrollEnabled(bool enabled = true);   // for the finger and the wheel; code always can
  Self& bounce(bool bounces = true);          // on by default
  Self& indicator(bool shown = true);         // the thin bar while it moves; on by default
  Self& contentInset(Insets room);            // free room around the content, scrolled with it

  // Any number may listen, each as long as its owner lives.
  // onScroll: at every change of the offset, whoever made it.
  // onScrollEnd: it rests after a drag, a glide or an animated scrollTo.
  Self& onScroll(const LifeSign& owner, std::function<void(double offset)> handler);
  Self& onDragBegin(const LifeSign& owner, std::function<void()> handler);
  Self& onDragEnd(const LifeSign& owner, std::function<void()> handler);
  Self& onScrollEnd(const LifeSign& owner, std::function<void()> handler);
};

// Content larger than its window. Its children lie in a plain container that is as long as they need.
class HostScrollView : public ChainedScroll<HostScrollView, ScrollCore> {};

}  // namespace kx
