/*
 * Asks the service for a page of the list and turns its reply into a ListAnswer. Both kinds of
 * request share one path that adds the common parameters and hands a good reply to the matching
 * reader. The first page leaves behind the next index, the followed stars and the rooms listed so
 * far, and further pages build on these. So a first page has to be read before more are asked for.
 */
#include "live_feed/page/DynamicPresenter.h"

#include <utility>

#include "live_feed/core/DynamicRequest.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/LiveHomeTrace.h"
#include "live_feed/core/VideoViewWrapper.h"
#include "platform/Host.h"

namespace kx::live {

DynamicPresenter::DynamicPresenter(LiveContext& live, MakeRows makeRows, RowKind notice)
    : m_live(live), m_makeRows(makeRows), m_notice(notice), m_rooms(live.host()) {}

// The page's own parameters win over the caller's.
void DynamicPresenter::request(Record params, const LifeSign& owner, std::function<ListAnswer(const Value& data)> read,
                               Done done) {
  params.set("version", 1);
  // Only the feed has two looks, so other lists send no is_grid.
  if (m_live.isFeed()) params.set("is_grid", m_live.isGrid());
  if (!m_live.preSrc().empty()) params.set("preSrc", m_live.preSrc());
  m_live.api().fetchData(
      m_live.listPath(), params, owner,
      [read = std::move(read), done = std::move(done)](const ApiReply& reply) {
        // A failed reply is not read, so the next index and the stars stay as they were and the
        // same page can be asked for again.
        done(reply.ok ? read(reply.data) : ListAnswer());
      },
      Needed);
}

void DynamicPresenter::requestListData(const Value& params, const LifeSign& owner, Done done) {
  request(
      params.copy().set("index", 0), owner, [this](const Value& data) { return readFirst(data); }, std::move(done));
}

void DynamicPresenter::requestMoreListData(const Value& params, const LifeSign& owner, Done done) {
  // Index and stars come from the last reply that was read, not from the caller.
  request(
      params.copy().set("index", m_nextIndex).set("followStars", m_followStars), owner,
      [this](const Value& data) { return readMore(data); }, std::move(done));
}

// Rooms that were listed already are left out.
Value DynamicPresenter::takeRecommended(const Value& data, bool isFirst) {
  // Taken from the reply before rooms are filtered, so leaving some out doesn't shift where the
  // next page begins.
  m_nextIndex = data["nextIndex"].whole();
  const Value rooms = data["interest"]["list"];
  const std::string url = m_live.api().getRequestUrl(m_live.listPath());
  checkDataError(m_live.host(), url, rooms);
  // Without the filter the rooms pass as they were sent, repeats included.
  if (!isNewFilter(m_live.host())) return rooms;
  return isFirst ? m_rooms.replaceReLoadData(rooms, url) : m_rooms.replaceLoadMoreData(rooms, url);
}

ListAnswer DynamicPresenter::readFirst(const Value& data) {
  const Value followed = data["lists"], recommended = takeRecommended(data, true);
  ListAnswer answer{.ok = true,
                    .recommendedStyle = int(data["interest"]["list_style"].num()),
                    .topButtonAction = data["topButtonAction"].text(),
                    .more = data["nextFlag"].flag()};
  // Both must hold: if previews are not available, the same reply is laid out as an ordinary list.
  answer.isPreview = int(data["list_style"].num()) == ListStyle::previewNofollow && m_live.preview().available();
  if (answer.isPreview) {
    answer.list.rows = parsePreviewUnfollowListData(followed, m_notice);
    // Previews have no further pages, whatever nextFlag says.
    answer.more = false;
  } else {
    m_followStars = parseFollowStars(followed);
    answer.list = m_makeRows(data, recommended, answer.more);
  }
  return answer;
}

ListAnswer DynamicPresenter::readMore(const Value& data) {
  const Value recommended = takeRecommended(data, false);
  ListAnswer answer{
      .ok = true, .recommendedStyle = int(data["interest"]["list_style"].num()), .more = data["nextFlag"].flag()};
  // Further pages hold recommended rooms only; lists is not read again, and the top button's
  // action stays empty.
  answer.list.rows = parseStyle3MoreListData(recommended, answer.recommendedStyle, answer.more);
  return answer;
}

}  // namespace kx::live
