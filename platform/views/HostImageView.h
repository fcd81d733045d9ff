#pragma once
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"
#include "platform/views/Painter.h"

namespace kx {

// An empty address shows nothing; a picture that can't be had shows a quiet shape of the view's size.
class HostImageView : public Chained<HostImageView, HostView> {
 public:
  HostImageView& image(std::string_view address);
  HostImageView& image(std::string_view light, std::string_view dark);
  HostImageView& fit(PictureFit fit);  // Fill by default
  HostImageView& blur(double radius);
  HostImageView& onLoaded(std::function<void(bool ok)> handler);

  const std::string& address() const { return m_address; }
  Size pictureSize() const;

 protected:
  Size measureContent(Size most) override;
  void drawContent(Painter& painter, Rect box) const override;
  void attached() override;
  void silenced() override;
  void appearanceChanged() override {
    if (!m_darkAddress.empty()) find();
  }

 private:
  void find();
  void tellWhenSettled();
  void settled();
  std::string m_address, m_darkAddress;
  PicturePtr m_picture;
  PictureFit m_fit = PictureFit::Fill;
  double m_blur = 0;
  std::function<void(bool)> m_onLoaded;
  Lifetime m_life;
};

}  // namespace kx
