#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/views/HostView.h"
#include "platform/views/StyledText.h"

namespace kx {

// One line unless told otherwise; what does not fit ends in an ellipsis.
class HostLabel : public Chained<HostLabel, HostView> {
 public:
  HostLabel& text(std::string_view text);
  HostLabel& text(StyledText text);
  HostLabel& color(Color color);
  HostLabel& font(double size, Weight weight = Weight::Regular, std::string_view family = "");
  HostLabel& align(Align align);
  HostLabel& lines(int most);  // 0: no limit
  HostLabel& lineSpacing(double points);
  HostLabel& gradientText(std::vector<Color> colors);
  HostLabel& emotes(bool shown = true);  // emote codes such as "[smile]" become pictures
  HostLabel& foldTail(StyledText tail);  // ends a text that was cut, in place of the ellipsis

  std::string shownText() const;
  const TextStyle& style() const { return m_style; }

 protected:
  Size measureContent(Size most) override;
  void drawContent(Painter& painter, Rect box) const override;
  void attached() override { textChanged(); }  // the window knows its fonts

 private:
  const FontMetrics& fonts() const;
  const TextLines& broken(double width) const;
  StyledText withEmotes() const;
  void textChanged();
  void findPictures();

  struct Pictures;  // those among the words

  StyledText m_text;
  TextStyle m_style;
  std::vector<Color> m_gradient;
  mutable TextLines m_lines;  // as broken last, while `m_isBroken`
  mutable bool m_isBroken = false;
  bool m_emotes = false;
  std::shared_ptr<Pictures> m_pictures;  // few labels have any
};

}  // namespace kx
