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

// Where the user writes a comment or a reply, at the lower edge of the page, which is dimmed meanwhile. It sends
// nothing itself: the code that sends the text calls `sent` when it has arrived; until then the text stays for another
// try.
class FeedInputBar : public Chained<FeedInputBar, HostView> {
 public:
  struct Reply {
    Value comment, thread;  // the answered comment, and the one above it; absent: the post is answered
  };
  struct Actions {
    std::function<void(const std::string& text, const Reply& reply)> send;
    std::function<void(bool isUp)> turned = {};              // the keyboard comes or goes
    std::function<void(const std::string& text)> left = {};  // of a bar for one comment that goes without sending it
  };
  enum Stay : std::uint8_t {
    Always,
    WhileWriting,
    Once,  // above the app's own tabs, until the keyboard goes
  };
  FeedInputBar(NimbusContext& nimbus, Actions actions, Stay stay = Always);  // a child of the window

  void open() { m_field->showKeyboard(); }
  void replyComment(const Value& comment, const Value& thread = {});
  void replyPost();                                        // opens with what was begun for the post itself
  void lose(const Value& comment);                         // the comment was deleted: its answers go to the post
  void sent(const std::string& text, const Reply& reply);  // clears the text, unless the user has changed it meanwhile
  void askForReasons();                                    // call it when the reader has voted
  void dims(bool dims) { m_mask->gone(!dims); }
  FeedInputBar& placeholder(std::string_view text);
  FeedInputBar& write(std::string_view text) { return m_field->text(text), *this; }

 private:
  void build();
  void turnTo(const Reply& reply);
  void leaveAnswered();
  void dismiss();  // the text stays
  void turned(bool isUp);
  void textChanged(const std::string& text);
  void sendComment();
  void sendNow();

  NimbusContext& m_nimbus;
  const Actions m_actions;
  const Stay m_stay;
  std::string m_words;  // the hint while no comment is answered
  Reply m_reply;
  bool m_isAnswered = false;                                 // by words that have arrived
  std::map<std::string, std::vector<std::string>> m_drafts;  // by the id of the answered comment; "" is the post
  std::set<std::string> m_lost;                              // comments whose answers are for the post
  Ref<HostView> m_mask, m_panel, m_box;
  Ref<HostEditText> m_field;
  Ref<HostLabel> m_send;
  bool m_hasSent = false, m_isSending = false;  // sending: what stands in the field is about to go
  Lifetime m_sending, m_life;
};

// A bar for a single comment.
void openCommentBar(NimbusContext& nimbus, InPageViews::Comment comment);

}  // namespace kx::nimbus
