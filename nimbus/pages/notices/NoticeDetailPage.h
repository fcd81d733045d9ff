#pragma once
#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/FeedInputBar.h"
#include "nimbus/core/widgets/PageViews.h"
#include "nimbus/pages/notices/NoticeRows.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// What others did with the user's posts and comments. "type" says which kind: meteors, votes, or all the rest.
class NoticeDetailPage final : public Page {
 public:
  NoticeDetailPage(PageHost& page, const NimbusSettings& settings);

 private:
  void send(const std::string& text, const Value& notice);

  NimbusContext m_nimbus;
  const NoticeKind& m_kind;
  NoticeRows m_rows;
  Ref<FeedInputBar> m_input;
  PageViews m_views;
  Lifetime m_life;
};

}  // namespace kx::nimbus
