#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "platform/views/HostAnimation.h"
#include "platform/views/HostView.h"
#include "platform/views/Painter.h"
#include "platform/views/SvgaMovie.h"

namespace kx {

class PageHost;

// What a page puts in place of a named part of an animation.
struct SvgaText {
  std::string key;
  std::string text;
  double size = 18;  // in the measures of the animation, which grow and shrink with the player
  Color color = white();
  bool bold = false;
  Align align = Align::Center;
  bool oneLine = true;
};
struct SvgaImage {
  std::string key;
  std::string address;
  bool circle = false;
  double radius = 0;
};

// Plays an SVGA animation, from its address or file, at its own size or fitted into the view's. Takes no touches.
//
// Each play reports one end: true when its last loop is over, false when it could not be loaded or the view was
// silenced. A play that is stopped, or replaced by another one, reports nothing.
class HostSvgaPlayer : public Chained<HostSvgaPlayer, HostView> {
 public:
  static constexpr int Forever = 0;
  explicit HostSvgaPlayer(PageHost& page);
  ~HostSvgaPlayer() override;

  void play(std::string_view source);
  void stop();
  bool playing() const { return m_state != Idle; }
  // Shows the animation at this part of a loop, from 0 to 1, and goes on from there or rests.
  void stepTo(double part, bool andPlay);

  HostSvgaPlayer& loops(int times);                   // Forever by default
  HostSvgaPlayer& clearAfterStop(bool clear = true);  // shows nothing after a stop or the end; the default
  HostSvgaPlayer& keepLastFrame(bool keep = true);    // after an end the last picture stays until the next stop
  HostSvgaPlayer& fit(PictureFit fit);                // Fit by default

  // Set them before a play; they hold for all later plays.
  HostSvgaPlayer& textKey(SvgaText text);
  HostSvgaPlayer& imageKey(SvgaImage image);

  HostSvgaPlayer& onLoaded(const LifeSign& owner, std::function<void()> handler);
  HostSvgaPlayer& onFinished(const LifeSign& owner, std::function<void(bool ok)> handler);

 protected:
  Size measureContent(Size most) override;
  void drawContent(Painter& painter, Rect box) const override;
  void silenced() override;
  void attached() override { watchFrames(); }
  void detached() override { watchFrames(); }

 private:
  enum State : std::uint8_t { Idle, Loading, Playing };
  struct Ends;

  void loaded(std::shared_ptr<const SvgaMovie> movie);
  void begin(double part);
  void ended();
  void giveUp();
  void clear();
  void rest();
  void watchFrames();
  void showNow();
  void drawSprite(Painter& painter, const std::string& key, const Rect& layout) const;
  static void drawShapes(Painter& painter, const std::vector<SvgaMovie::Shape>& shapes);
  void drawText(Painter& painter, const SvgaText& text, const Rect& layout) const;

  PageHost& m_page;
  LifeSign m_pageLives;
  State m_state = Idle;
  int m_loops = Forever;
  bool m_clears = true, m_keepsLast = false;
  PictureFit m_fit = PictureFit::Fit;

  std::shared_ptr<const SvgaMovie> m_movie;  // none: nothing to see
  double m_begun = 0;                        // when the first loop began
  int m_frame = 0;
  std::unique_ptr<Ends> m_ends;
  std::map<std::string, SvgaText, std::less<>> m_texts;
  std::map<std::string, std::pair<SvgaImage, PicturePtr>, std::less<>> m_images;
  Lifetime m_play;    // of the running play
  Lifetime m_frames;  // while the player can be seen
};

}  // namespace kx
