#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"
#include "platform/views/StyledText.h"

namespace kx {

enum class ReturnKey : std::uint8_t { Default, Done, Send, Search };

// A field in which users write. It has several lines by default, and grows with them between its least and greatest
// height, then scrolls. It never holds more characters than `maxLength`, typed or set by code.
class HostEditText : public Chained<HostEditText, HostView> {
 public:
  HostEditText();
  ~HostEditText() override;

  HostEditText& text(std::string_view text);
  std::string text() const;
  bool isEmpty() const;  // and nothing is being composed by an input method
  HostEditText& placeholder(std::string_view text, Color color = Color(153, 153, 153));
  HostEditText& font(double size, Weight weight = Weight::Regular);
  HostEditText& color(Color color);
  HostEditText& cursorColor(Color color);
  HostEditText& align(Align align);
  HostEditText& maxLength(int characters);  // 0: no limit
  HostEditText& singleLine(bool single = true);
  HostEditText& numeric(bool digitsOnly = true);
  HostEditText& editable(bool editable = true);
  // Any key but Default ends no line: it calls onReturn. Done closes the keyboard first.
  HostEditText& returnKey(ReturnKey key);

  // Each has one handler: a new one takes the place of the last.
  // onChange: the user's changes and those by code alike, once for each.
  HostEditText& onChange(const LifeSign& owner, std::function<void(const std::string& text)> handler);
  HostEditText& onReturn(const LifeSign& owner, std::function<void()> handler);
  HostEditText& onFocus(const LifeSign& owner, std::function<void(bool focused)> handler);

  void showKeyboard();  // takes the focus, as soon as the field is in a window
  void hideKeyboard();
  bool isFocused() const;

 protected:
  Size measureContent(Size most) override;
  void placeChildren(Rect box) override;
  void drawContent(Painter& painter, Rect box) const override;
  bool catchesTouches() const override;
  void touched(const Touch& touch) override;
  // Along the line a drag selects; up and down it moves a text that is longer than the field.
  bool wantsDrag(Point moved) const override;
  void dragged(const Touch& touch) override;
  bool wheeled(Point delta) override;
  void attached() override;
  void silenced() override;
  TextTarget* textTarget() override;
  void focusChanged(bool focused) override;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
