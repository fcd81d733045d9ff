/*
 * Runs the profile page of a feature user: its header, the bar that fades in on scrolling, and the
 * buttons for the owner. m_profile is the shared state; author news and renaming write to it and
 * then refresh the title and header from it. The time spent is taken from the profile once and
 * counted on by m_clock. Tag list, background check and renaming each wait for the service, with a
 * guard of their own against repeated taps or late answers.
 */
#include "nimbus/pages/profile/NimbusProfilePage.h"

#include <algorithm>
#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/authors.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "nimbus/pages/profile/rename.h"
#include "nimbus/pages/profile/tagList.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double GroundHeight = 330, TagHeight = 40, FadeWay = 90;

}  // namespace

NimbusProfilePage::NimbusProfilePage(PageHost& page, const NimbusSettings& settings)
    : ProfilePage(page, settings), m_clock(page) {
  m_profile.set("showInteract", m_nimbus.params().num("showInteract"));  // until more is known
  // showHead and the news handler use m_header without checking it, so it has to exist before
  // listenToPage and build are called.
  m_header.emplace(*m_head, m_back->height(GroundHeight), m_nimbus,
                   ProfileNewHeaderView::Actions{[this] { showTagList(); }, [this] { editName(); }});
  scrolled(0);
  listenToPage();
  const bool simple = isSimple(m_nimbus);
  build({.titles = simple ? std::vector<std::string>{"电波"} : std::vector<std::string>{"电波", "烦恼", "回复"},
         .single = ProfileList::Everything});
}

// Over the photo the bar is clear, and the name stands below it.
void NimbusProfilePage::scrolled(double by) {
  // After 45 of the 90 the bar and title are half visible. Pulling down gives a negative value,
  // which clamps to 0 here, while the ground below still follows the unclamped distance.
  const double shown = std::clamp(by / FadeWay, 0., 1.);
  m_nav->groundAlpha(shown).titleAlpha(shown);
  m_back->shift({0, -by});
}

void NimbusProfilePage::showHead() {
  // Without a tag the ground is 40 shorter, 290 instead of 330, to match a header that lacks the
  // tag row.
  m_back->height(m_profile["tag"] ? GroundHeight : GroundHeight - TagHeight);
  m_header->fillData(m_profile);
  // Uses the time counted here, since the figure in m_profile is not counted on.
  m_header->updateAccompanyTime(m_accompanied);
}

void NimbusProfilePage::showOwner(bool own) {
  m_nav->titleText(nameOf(m_profile));
  if (own) {
    m_nav->rightImage("nimbus_tasks", [this] {
      recordPage(true, "12175", "top.meteor", Value::map());
      m_nimbus.open().gotoTaskPage();
    });
    if (m_nimbus.host().nimbus.pickBackground) addRight("nimbus_background", 49, [this] { clickNavPhotoButton(); });
  } else {
    // Cleared explicitly, in case an earlier call had put the owner's button there.
    m_nav->rightImage("", {});
  }
  // Only the first call takes the time from the profile. A later one would otherwise set the
  // running count back to the service's figure and start the clock again. From 3600, a tick of 1
  // shows 3601.
  if (m_clock.running()) return;
  m_accompanied = m_profile["onlineTime"].whole();
  m_clock.start([this](int passed) { m_header->updateAccompanyTime(m_accompanied += passed); });
}

void NimbusProfilePage::listenToPage() {
  auto& events = m_nimbus.host().events;
  onAuthorNews(m_nimbus, m_life, [this](const Value& userId, std::string_view key, const Value& value) {
    // News goes out for any author, so what concerns others is dropped before it can touch this
    // profile.
    if (!sameId(userId, m_profile["userId"])) return;
    overtake();
    if (key == "photo") return;  // which the head takes in
    m_profile.set(key, value);
    m_nav->titleText(nameOf(m_profile));
    m_header->updateName();
  });
  events.on(Noti::VoteSuccess, m_life, [this](const Value& message) {
    const Value news = payloadOf(message);
    if (news["sourceFrom"] == Value(SourceFrom::feed_detail)) m_nimbus.posts().votedElsewhere(news);
  });
}

// The service knows whether there are meteors enough.
void NimbusProfilePage::clickNavPhotoButton() {
  recordPage(
      true, "12649", "top.background",
      Value::map({{"is_background", m_profile["picture"]["url"].text().empty() ? "0" : "1"}, {"orvane_id", userId()}}));
  // Ends the wait for an earlier check, so that two quick taps don't open two pickers. m_checking
  // is separate from m_life so that the restart leaves the page's other callbacks alone.
  m_checking.restart();
  m_nimbus.api().call(URLType::UserProfileImageCheck, {}, m_checking, [this](const ApiReply& reply) {
    if (reply.code == Refusal::TooFewMeteors) showNoStarAlert(m_nimbus);
    // The alert above doesn't end the handler; a reply that isn't ok ends here. So does a good one
    // that comes when the page is no longer undisturbed, lest the picker open over something else.
    if (!reply.ok || !isUndisturbed(m_nimbus.page())) return;
    m_picksBackground = true;
    m_nimbus.host().nimbus.pickBackground();
  });
}

void NimbusProfilePage::showTagList() {
  if (std::exchange(m_asksTags, true)) return;  // a second tap would open a second sheet
  m_nimbus.api().call(
      URLType::UserProfileTagList, {{"tagUserId", m_profile["userId"]}}, m_life, [this](const ApiReply& reply) {
        const Value tags = reply.data["tagList"];
        // Stays true only if a sheet is about to open, and is then cleared when that sheet
        // disappears. A failed request, an empty list or a disturbed page clears it at once, so
        // that the next tap can ask again.
        m_asksTags = reply.ok && !tags.empty() && isUndisturbed(m_nimbus.page());
        if (!m_asksTags) return;
        // The namespace is needed: inside the class, the plain name finds the member function and
        // not the one that opens the sheet.
        nimbus::showTagList(m_nimbus.page(), genderWord(m_profile, "我"), tags).didDisappear(m_life, [this] {
          m_asksTags = false;
        });
      });
}

void NimbusProfilePage::editName() {
  rename(m_nimbus, m_profile, m_newName, m_life, [this](const Value& answer) {
    // Both values are stored before showHead, which fills the header from m_profile.
    m_profile.set("name", answer["name"].text()).set("starCount", answer["starCount"].num());
    m_nav->titleText(answer["name"].text());
    showHead();
    overtake();
  });
}

}  // namespace kx::nimbus
