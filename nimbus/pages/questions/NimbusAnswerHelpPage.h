#pragma once
#include <memory>
#include <set>
#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Publication.h"
#include "nimbus/core/widgets/PageViews.h"
#include "nimbus/pages/questions/NimbusEditAnswerView.h"
#include "nimbus/pages/questions/NimbusHelpUserContentView.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Ids.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

// One stranger's worry after another, each to be answered, skipped or thrown back. Answers to the emotion activity are
// comments, and there the page ends after as many as the activity rewards.
class NimbusAnswerHelpPage final : public Page {
 public:
  NimbusAnswerHelpPage(PageHost& page, const NimbusSettings& settings);

 private:
  void build();
  void begin();
  enum Words : bool { Go, Stay };  // what has been written when the next worry comes
  void load(const PostId& feedId, Words words = Go);
  void send(const std::string& text);
  void check(const std::string& text, const PostId& feedId);
  void publish(const std::string& text, const PostId& feedId, const Publication& publication);
  void answered(const Value& data, const PostId& feedId, const std::string& text);
  void refused(const ApiReply& reply, const PostId& feedId);
  void leave();
  void skip();
  void click(std::string_view requireId, std::string_view action) const;
  void close();

  NimbusContext m_nimbus;
  PostId m_feedId;
  const bool m_isActivity;
  std::set<std::string> m_answering;  // worries whose answers are on their way
  bool m_isLoading = false;
  Words m_words = Go;
  std::unique_ptr<NimbusHelpUserContentView> m_worry;
  Ref<NimbusEditAnswerView> m_editor;
  Owned<> m_question;  // about the words for this worry
  PageViews m_views;
  Publication m_publication;  // of the words for this worry
  Lifetime m_life;
};

}  // namespace kx::nimbus
