#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/color/palette.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"
#include "platform/views/StyledText.h"

namespace kx {

class PageHost;

// A question above the page: a card on a dim ground. The view tree owns it; it goes when a button or the ground is
// tapped, with its page, or by `close`. While it stands, the back key never reaches the page.
class QuestionCard : public Chained<QuestionCard, HostView> {
 public:
  struct Answer {
    std::string text;
    std::function<void()> action;  // runs after the card has gone
    Color color = Ink;
  };
  struct Question {
    std::string title;
    StyledText message;
    std::vector<Answer> answers;  // from left to right
    bool stacked = false;         // one under another, below the message alone
    Color titleColor = Ink;
    double messageEdge = 50;          // free room beside the message
    std::function<void()> onOutside;  // a tap beside the card closes it; this hears of it
    Color ground = white();
    bool closesOutside = true;  // false: only an answer ends it
    bool closesByKey = false;   // the back key does what a tap beside the card does
  };
  static constexpr Color Confirm{78, 127, 255};

  QuestionCard(PageHost& page, Question question);
  void message(const StyledText& now);  // what it says has changed; only for a card that had a message
  void close();

 private:
  void addText(HostView& column, const Question& question);
  void addRow(HostView& column, const Question& question);
  void addStack(HostView& column, const Question& question);
  HostView& addButton(HostView& parent, const Answer& answer, double fontSize);
  void end(const std::function<void()>& action);

  Ref<HostLabel> m_message;
};

QuestionCard& ask(PageHost& page, QuestionCard::Question question);

// A yes-or-no question of one line. Only `sure` does anything.
QuestionCard& askYesOrNo(PageHost& page, std::string_view question, const LifeSign& owner, std::function<void()> action,
                         std::string_view cancel = "取消", std::string_view sure = "确认");

}  // namespace kx
