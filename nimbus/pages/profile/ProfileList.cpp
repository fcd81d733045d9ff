/*
 * Keeps one person's posts in a paged table. The kind of list decides which operation and fields a
 * request carries; the reply goes through pageOf, which on a refresh also settles whose page this
 * is, and its items become rows that kindOf sorts into three cell forms. Flags set from that reply
 * are read later, when cells are made and filled, so they have to be settled before the rows are
 * shown. News about posts or the profile starts the list over, provided there is a user id.
 */
#include "nimbus/pages/profile/ProfileList.h"

#include <algorithm>
#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "nimbus/pages/profile/ProfileHeaderParts.h"
#include "nimbus/pages/profile/ProfileRows.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view WorryId = "worry", AnswerId = "answer", WaveId = "wave";

// Above the waves: how many there are, and on the user's own page the prompt to send one.
class ProfileThoughtHeaderCell {
 public:
  ProfileThoughtHeaderCell(HostView& cell, std::function<void()> publish) {
    HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match()).background(Paper);
    m_count = addText(column, "", 13, Quiet).height(19).margin(Insets::all(15));
    m_prompt = addPublishPrompt(column, std::move(publish));
  }
  void fillData(bool isOwn, std::int64_t total, bool hidesCount) {
    m_count->gone(hidesCount).text(std::to_string(total) + "条电波");
    m_prompt->gone(!isOwn);
  }

 private:
  Ref<HostLabel> m_count;
  Ref<HostView> m_prompt;
};

// A cell of any kind of post.
struct ShownRow {
  // One type for fillRow and willAppear to look for, whichever ProfileRow it owns. The row has
  // already been built into the cell by createRow.
  ShownRow(HostView&, std::unique_ptr<ProfileRow> made) : row(std::move(made)) {}
  std::unique_ptr<ProfileRow> row;
};

}  // namespace

ProfileList::ProfileList(NimbusContext& nimbus, Options options)
    : PagedRows(nimbus, [](const Value& row) { return postOf(row)["feedid"].text(); }),
      m_options(std::move(options)),
      m_owner{nimbus,
              [&nimbus](std::string_view action, const Value& post, const Value& info) {
                nimbus.actions().handleFeedAction(action, post, info);
              },
              SourceFrom::profile_mine, &tableView(), [this] { return tableView().isScrolling(); }} {
  // Without a user id there is nothing to ask for, so the news is passed over.
  const auto reload = [this](const Value&) {
    if (!m_options.userId.empty()) renew();
  };
  auto& events = nimbus.host().events;
  // A deleted post is taken out by its id here; the loop below listens to the same news again, so
  // that the list is also fetched anew.
  events.on(Noti::FeedDeleted, m_life, [this](const Value& message) { remove(postIdIn(payloadOf(message)).text()); });
  for (const std::string_view news : {Noti::FeedPublished, Noti::FeedDeleted, Noti::RefreshProfile})
    events.on(news, m_life, reload);
  // A list of kind Waves is left out, since kindOf gives it neither worry nor answer cells.
  if (m_options.kind != Waves) events.on("NIMBUS_BUSINESS_REFRESH_PROFILE_HELP", m_life, reload);
  if (m_options.isSimple) events.on(Noti::Answered, m_life, reload);
}

// ---- Loading

void ProfileList::startRequest() {
  // An empty id never reaches the service. The refresh is ended by hand and the empty view shown,
  // because no reply will come to do it.
  if (!m_options.userId.empty()) return PagedRows::startRequest();
  if (m_nimbus.params().isTestEnvironment()) m_nimbus.toast("测试环境toast，userId不能为空！");
  tableView().stopRefreshing();
  showEmpty();
}

const Operation& ProfileList::operation() const {
  // Static because the method returns a reference, which would dangle if this altered operation
  // were a plain local.
  static constexpr Operation First = URLType::needed(URLType::UserFeedlists);
  if (m_options.kind == PastShows) return URLType::FMHostFeedlists;
  return isBeginning() ? First : URLType::UserFeedlists;
}

Record ProfileList::fields(bool isRefresh) const {
  Record fields = Value::map({{"userId", m_options.userId}});
  // Worries ask with type 1 and answers with type 2; the other kinds send no type at all.
  if (isOfAnswers()) fields.set("type", m_options.kind == Worries ? 1 : 2);
  // The mark left by the last reply goes along only when asking for more. A refresh starts from
  // the top, and a mark of 0 means there is none to send.
  if (!isRefresh && m_untilTime > 0) fields.set("untilTime", m_untilTime);
  return fields;
}

PagedRows::Page ProfileList::pageOf(const Value& data, bool isRefresh) {
  const Value profile = data["profile"].isMap() ? data["profile"] : Value::map();
  const Value user = data["loginUser"].isMap() ? data["loginUser"] : Value::map();
  const Value feeds = data["feeds"], items = feeds["feeds"];
  // Who the page belongs to is settled by a refresh alone; further pages leave these flags as they
  // are.
  if (isRefresh) {
    m_isOwn = profile["oneself"].flag();
    m_isWriter = sameId(user["userId"], profile["userId"]);
    m_owner.from = m_isOwn ? SourceFrom::profile_mine : SourceFrom::profile_other;
    if (m_options.loaded) m_options.loaded(profile, user);
    // The exchange stands first so that the wish to play is spent by the first refresh in any
    // case. If another page is on top by then, the voice is not made up for on a later refresh.
    if (std::exchange(m_options.playsFirst, false) && isOnTop(m_nimbus.page())) playFirst(items);
    // Somebody else's empty list loses its head, as there is nothing to count. The user's own
    // keeps it, because the head also carries the prompt to publish.
    if (items.empty() && !m_isOwn) m_hasLostHead = true;
  }
  // Overwritten by each reply, a refresh included, so the next request for more goes on from the
  // page that came last.
  m_untilTime = feeds["untilTime"].num();
  m_total = feeds["total"].whole();
  Record rows = Value::list();
  for (const Value& item : items.items()) rows.add(m_nimbus.posts().takeRow(item, "", this));
  return {rows, feeds, isOfAnswers() || !rows.empty()};
}

void ProfileList::playFirst(const Value& items) {
  for (const Value& item : items.items()) {
    // Returning here ends the search: with two voices among the items only the upper one is
    // started, and with none nothing happens.
    if (item["theme"].num() == int(CellType::AudioCell)) return m_nimbus.player().startAudio(item["source"]);
  }
}

// ---- Rows

bool ProfileList::hasHead() const { return !isOfAnswers() && !m_hasLostHead && !isEmptyShown(); }

// Worries and Answers fix the form without looking at the theme. Only Everything and PastShows go
// by it: a HelpCell there becomes "worry", an AnswerCell "answer", and any other theme falls
// through to "wave".
std::string ProfileList::kindOf(const Value& row) const {
  const auto theme = CellType(row["theme"].whole());
  const bool isMixed = m_options.kind == Everything || m_options.kind == PastShows;
  if (m_options.kind == Worries || (isMixed && theme == CellType::HelpCell)) return std::string(WorryId);
  if (m_options.kind == Answers || (isMixed && theme == CellType::AnswerCell)) return std::string(AnswerId);
  return std::string(WaveId);
}

void ProfileList::createRow(HostCell& cell) {
  const std::string& kind = cell.reuseId();
  // The head is not wrapped in ShownRow, which is how fillRow and willAppear tell it from the
  // posts.
  if (kind == Head) return void(cell.make<ProfileThoughtHeaderCell>(m_options.publish));
  std::unique_ptr<ProfileRow> row;
  if (kind == WorryId) {
    row = std::make_unique<ProfileHelpListCell>(cell, m_owner, m_isWriter);
  } else {
    const auto form = kind == AnswerId ? ProfileFeedCell::Answer : ProfileFeedCell::Wave;
    row = std::make_unique<ProfileFeedCell>(cell, m_owner, form, m_options.isSimple);
  }
  cell.make<ShownRow>(std::move(row));
}

void ProfileList::fillRow(HostCell& cell, int row) {
  if (auto* const head = cell.find<ProfileThoughtHeaderCell>())
    return head->fillData(m_isOwn, m_total, m_options.kind == PastShows);
  // A row is filled together with the post above it: row 3 gets items 3 and 2, row 0 gets item 0
  // and an empty map.
  cell.as<ShownRow>().row->fillData(items()[std::size_t(row)], row > 0 ? items()[std::size_t(row - 1)] : Value::map());
}

void ProfileList::willAppear(HostCell& cell, RowAt at) {
  // The head is skipped by the look for ShownRow, and the lists of worries and answers record
  // nothing.
  if (!isOfAnswers() && cell.find<ShownRow>()) recordCard(m_nimbus.host(), items()[std::size_t(at.row)], false);
}

void ProfileList::dressEmpty(NoResultView& view) {
  // A third of the screen in whole units: a height of 812 gives 270.
  view.height(std::floor(m_nimbus.host().system.screen.height / 3));
  view.onTap([this] { tableView().startRefreshing(); });
  if (m_options.kind == PastShows) view.children()[0]->shift({0, 50});
}

void ProfileList::fillEmpty(NoResultView& view) {
  view.refreshNetError(hasFailed());
  // After a failure the words about the network stay; going on would put the title for an empty
  // list over them.
  if (hasFailed()) return;
  const bool isHost = m_options.kind == PastShows;
  view.title(isHost ? "暂无往期精选" : "正在漫游中");
  view.description(isHost ? "主持人正在积极筹备中" : "云穹很大，这里太空");
}

}  // namespace kx::nimbus
