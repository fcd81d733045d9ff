/*
 * Builds the sheet with the daily and the weekly billiards ranking, a fixed bar with the user's
 * own row below them, and a dialog that explains the ranking. An index into Boards ties it
 * together: it names the tab, the list in m_lists and the chosen board in m_board. A list is made
 * when its tab's page is built. News from a list and a change of tab both lead to showOwn(), which
 * fills the bar from the list that is chosen.
 */
#include <array>
#include <memory>

#include "foundation/logs/RecordUtils.h"
#include "foundation/sheet/cardParts.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/modes/hosted_games/billiards/GameCommonPage.h"
#include "game_room/modes/hosted_games/billiards/GameMenuController.h"
#include "game_room/modes/hosted_games/billiards/GameRankListView.h"
#include "game_room/modes/hosted_games/billiards/gameRows.h"
#include "game_room/parts/people/TabbedPages.h"

namespace kx::room {
namespace {

using List = GameRankListView;

// The order here is the order of the tabs and of m_lists. The title is for the tab, while the
// short name goes into the exposure record.
constexpr struct {
  std::string_view title, name;
  List::Type type;
} Boards[] = {{"胜场日榜", "日榜", List::DayRank}, {"胜场周榜", "周榜", List::WeekRank}};

constexpr std::string_view RankRules[] = {"1. 胜场日榜：每天0点~24点，根据用户在台球中胜场数由高到低排名",
                                          "2. 胜场周榜：每周一0点~周日24点，根据用户在胜场数由高到低排名。",
                                          "3. 每胜利1场，胜场数加1。"};

void alertRuleDialog(RoomContext& room) {
  PopoverContainerView& card = openCenterCard(room.page(), nullptr, {.dim = 0.5, .closesOutside = false});
  // The empty handler leaves the back key without effect, and taps outside don't close the card
  // either, so the user leaves by the button.
  card.onBack([] {});
  addCardText(card.panel(), "榜单说明", 18, Ink).marginBottom(16);
  for (const std::string_view rule : RankRules)
    addCardText(card.panel(), rule, 14, Muted).align(Align::Start).width(255).marginBottom(5);
  addBlueButton(card.panel(), "我知道了").size(200, 50).corner(25).margin({0, 13, 0, 6}).onTap([&card] {
    card.dismiss();
  });
}

// Each title lies in a pill of its own.
void addPills(HostTabSegmentView& strip) {
  static constexpr Size Pill{86, 32};
  strip.marginTop(2).leftSpacing(15).tabSpacing(10).tabWidth(Pill.width).onItem([](HostTabItem& title, int) {
    HostView& pill = title.add<HostView>().size(Pill.width, Pill.height).center().corner(Pill.height / 2);
    pill.border(0.5, black(0.1)).touchable(false).sendToBack();
  });
}

// The boards of today and of this week; below them the own place on the one that is seen.
class GameRankPage {
 public:
  GameRankPage(HostView& body, PopoverContainerView& sheet, RoomContext& room) : m_room(room) {
    // The lists end where the bar begins, so both use the same sum. With a bottom margin of 34 the
    // bar is 73 + 34 = 107 high; the own row takes its upper 73 and stays clear of the window's
    // edge.
    const double below = room.bridge().windowBottomMargin();
    HostLinearLayout& pages = body.add<HostLinearLayout>().left(0).right(0).top(0).bottom(List::RowHeight + below);
    std::vector<TabbedPages::Tab> tabs;
    for (std::size_t board = 0; board < std::size(Boards); ++board) {
      const auto play = [&sheet] { sheet.dismiss(false); };
      // Runs when the tab's page is built, after this loop is over, so board and play are captured
      // by value.
      tabs.push_back({std::string(Boards[board].title), [this, board, play](HostView& page) {
                        m_lists[board] = std::make_unique<List>(page, m_room, Boards[board].type, play);
                        m_lists[board]->changed(m_life, [this] { showOwn(); });
                        m_lists[board]->followed(m_life, [this](const Value& user) {
                          for (const auto& list : m_lists) {
                            // A list is null until its page has been built. The list that sent the
                            // news is in the loop too and merely sets the same 1 again.
                            if (list) list->follows(user);  // he may stand on both
                          }
                        });
                        // Building the page asks for no rows; that is left to the function
                        // returned here.
                        return [this, board] { m_lists[board]->loadData(); };
                      }});
    }
    HostView& bar = body.add<HostView>().size(Dim::match(), List::RowHeight + below).bottom(0).background(white());
    bar.corner(15, Corners::Top).shadow({.color = black(0.1), .offset = {0, -1}, .blur = 4}).swallow();
    m_ownCell = bar.add<HostView>().size(Dim::match(), List::RowHeight).top(0).hidden();
    // The lists pass a follow handler where this has nullptr: nobody follows himself.
    m_own = std::make_unique<GameRankItemView>(*m_ownCell, room, nullptr, 100);
    // Made last because choose() may be called as soon as the tabs exist, and it needs m_ownCell
    // and m_own. As m_pages is also declared after m_lists, it is destroyed first, and its
    // functions don't outlive the lists they use.
    m_pages = std::make_unique<TabbedPages>(pages, std::move(tabs), 14, [this](int board) { choose(board); });
    addPills(m_pages->strip());
  }

 private:
  void choose(int board) {
    m_board = std::size_t(board);
    showOwn();
    recordExposure(
        m_room.host(),
        {.requireId = "18376",
         .page = "wolf.game_room_billiard",
         .action = "content.biliard_ranklist",
         .args = Value::map({{"room_id", m_room.store().getRoomId()}, {"ranklist_type", Boards[board].name}})});
  }
  // The chosen list may not exist yet, or may have no own row yet; either way the value is empty
  // and the cell stays hidden. News from the board that isn't chosen also ends here and just fills
  // in the chosen one's row again.
  void showOwn() {
    const Value own = m_lists[m_board] ? m_lists[m_board]->own() : Value();
    m_ownCell->hidden(own.empty());
    if (!own.empty()) m_own->fillData(own);
  }

  RoomContext& m_room;
  std::size_t m_board = 0;
  std::array<std::unique_ptr<List>, std::size(Boards)> m_lists;
  Ref<HostView> m_ownCell;
  std::unique_ptr<GameRankItemView> m_own;
  std::unique_ptr<TabbedPages> m_pages;
  Lifetime m_life;
};

}  // namespace

void GameMenuController::openRankPage() const {
  // This object is gone when the method returns, but the sheet stays open. The button therefore
  // captures the room and not the page.
  const GameCommonPage page(m_room, m_layer, "台球榜");
  addIconButton(page.titleBar, "help_gray", [&room = m_room] { alertRuleDialog(room); }).right(4).centerY();
  page.fill<GameRankPage>(std::ref(m_room));
}

}  // namespace kx::room
