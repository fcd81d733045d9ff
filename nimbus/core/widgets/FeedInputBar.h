#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "nimbus/core/InPageViews.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"

namespace kx::nimbus {

// Where a comment or a reply is written, at the lower edge of the page, which is dimmed meanwhile. It asks for nothing
// itself: whoever sends the text says by `sent` that it has arrived; until then it stays for another try.
class FeedInputBar : public Chained<FeedInputBar, HostView> {
 public:
  struct Reply {
    Value comment, thread;  // what is answered, and the comment under which that stands; absent: the post itself
  };
  struct Actions {
    std::function<void(const std::string& text, const Reply& reply)> send;
    std::function<void(bool isUp)> turned = {};  // the keyboard comes or goes
  };
  enum Stay : std::uint8_t {
    Always,
    WhileWriting,
    Once,  // above the app's own tabs, until the keyboard goes
  };
  FeedInputBar(NimbusContext& nimbus, Actions actions, Stay stay = Always);  // a child of the window

  void open() { m_field->showKeyboard(); }
  void replyComment(const Value& comment, const Value& thread = {});
  // Forgets the text and whom it answers. What was begun for the post itself is there again.
  void clearData();
  void lose(const Value& comment);  // it is gone: whatever would have answered it is for the post
  void sent(const std::string& text, const Reply& reply);  // the same, unless something else stands there by now
  void askForReasons();                                    // from now on: the reader has voted
  void dims(bool dims) { m_mask->gone(!dims); }
  FeedInputBar& placeholder(std::string_view text);

 private:
  void build();
  void turnTo(const Reply& reply);
  void dismiss();  // what was written stays
  void turned(bool isUp);
  void textChanged(const std::string& text);
  void sendComment();

  NimbusContext& m_nimbus;
  const Actions m_actions;
  const Stay m_stay;
  std::string m_words;  // of a field that answers nobody
  Reply m_reply;
  std::map<std::string, std::vector<std::string>> m_drafts;  // by the comment that they answer; "" is the post
  std::set<std::string> m_lost;                              // comments whose answers are for the post
  Ref<HostView> m_mask, m_panel, m_box;
  Ref<HostEditText> m_field;
  Ref<HostLabel> m_send;
  Lifetime m_sending, m_life;
};

// A bar of its own for a single comment.
void openCommentBar(NimbusContext& nimbus, InPageViews::Comment comment);

}  // namespace kx::nimbus
