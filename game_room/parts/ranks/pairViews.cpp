/*
 * Fills the rows and cards of the two boards of pairs from the same kind of record. A board is
 * described by one entry of a constant table, and the views keep a reference to it to choose unit,
 * value and tag. Constructors build the fixed layout once; show() then only exchanges contents, so
 * a view can be given another pair at any time. Tags and faces are shared by rows and cards, and
 * just the card lets a tap lead into a room.
 */
#include "game_room/parts/ranks/pairViews.h"

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/defs/coupleLevels.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

// The kind itself is the index, so the entries must stay in the order of the enum's values.
const PairBoard boards[] = {
    {.kind = PairBoards::Hunters,
     .request = op::getAutionRoomRankData,
     .title = "最佳猎人",
     .rules = "hunter",
     .unit = "人气火爆值",
     .rowHeight = 73,
     .rewardHeight = 58,
     .listTop = 115,
     .ground = {{{52, 40, 128}, {122, 70, 230}, {190, 120, 230}}, Gradient::TopLeftToBottomRight},
     .groundHeight = 266},
    {.kind = PairBoards::Couples,
     .request = op::getLoverRoomRankData,
     .rules = "couples",
     .unit = "人气情缘值",
     .rowHeight = 88,
     .rewardHeight = 58,
     .listTop = 50,
     .ground = {{{255, 104, 150}, {214, 84, 190}, {124, 84, 214}}, Gradient::TopToBottom},
     .groundHeight = 0},
};

// Of each level of love
constexpr Color loveColors[] = {{170, 176, 200}, {126, 190, 236}, {98, 206, 176}, {255, 178, 82},
                                {255, 128, 108}, {255, 84, 140},  {176, 92, 236}};

// Hunters come with a finished text, couples with a plain number to be shortened. A pair with
// displayValue "9万" and value 5200000 reads 9万 on one board and 520.0万 on the other.
std::string valueOf(const PairBoard& board, const Value& pair) {
  return board.kind == PairBoards::Hunters ? pair["displayValue"].text() : HBZShortNumNoAdd(pair["value"]);
}

// The order matters: where joining is allowed, somebody online is followed even if marked as
// logged out. Otherwise a logout ends in a toast, and only those left get their card opened.
void meetOrJoin(RoomContext& room, const Value& user, bool joins) {
  if (joins && user["online"].num() == 1) return followInto(room, user["gotoStr"].text(), user["cid"].text());
  if (user["logout"].num() == 1) return room.page().toast("该用户已注销", 2);
  openCardOf(room, user["kanuid"].text(), TYPE_HALL);
}

HostImageView& addBorderedFace(HostView& to, double side) { return addFace(to, side).border(1.5, white()); }

}  // namespace

// The entry lives as long as the program, which is why views may keep the reference.
const PairBoard& pairBoard(PairBoards::Kind kind) { return boards[kind]; }

PairTag::PairTag() {
  height(18).corner(9).padding({8, 0, 8, 0}).font(11, Weight::Medium).color(white()).align(Align::Center);
}

void PairTag::show(const PairBoard& board, const Value& pair) {
  if (board.kind == PairBoards::Couples) {
    // The level is used as an index without a check, so it has to stay within 0 to 6; a further
    // level needs a further colour.
    const int level = getLCNMLevelWithNum(pair["value"].whole()).level;
    text(StyledText().addPicture("heart_white", {10, 10}).add(" Lv." + std::to_string(level)));
    background(loveColors[level]);
    return;
  }
  const Value tag = pair["auctionTag"];
  const std::string type = tag["type"].text();
  const bool exclusive = tag["isExclusive"].num() != 0;
  // Without a tag the label disappears. A type of three or more characters stands alone, a shorter
  // one gets its days: 好兄弟 stays as it is, 知己 with 30 becomes 知己30天. Characters are counted, not
  // bytes, as 知己 alone takes six bytes in UTF-8.
  gone(!tag).text(characterCount(type) >= 3 ? type : type + tag["time"].text() + "天");
  background(exclusive ? Magenta : Color{122, 104, 214});
}

// Both pictures must have been set by the owner before the first call.
void PairFaces::show(const Value& pair, bool tappable, bool joins) const {
  for (std::size_t side = 0; side < 2; ++side) {
    const Value user = pair[side == 0 ? "left" : "right"];
    std::function<void()> tapped;
    // The user is copied because the tap comes long after this loop; the room is held by reference
    // and has to outlive the pictures.
    if (tappable) tapped = [&room = m_room, user, joins] { meetOrJoin(room, user, joins); };
    showFace(m_room, *pictures[side], user);
    // Also set when empty, so a view that is filled again loses the tap of its former pair.
    pictures[side]->onTap(std::move(tapped));
  }
}

// ---- In a line

PairRow::PairRow(HostView& row, RoomContext& room, const PairBoard& board) : m_board(board), m_faces(room) {
  // The left face is 46 wide and the right one starts at 38, so they overlap by 8. The right one
  // is added first to lie underneath. Texts begin at Left, and the line below them is limited to
  // what the column leaves.
  constexpr double Side = 46, Second = PlaceMark::Width + 38, Left = Second + Side + 10, NameWidth = 66;
  m_faces.pictures[1] = addBorderedFace(row, Side - 4).left(Second).centerY();
  m_faces.pictures[0] = addBorderedFace(row, Side).left(PlaceMark::Width).centerY();
  HostLinearLayout& texts = row.add<HostLinearLayout>().gap(4).left(Left).centerY();
  HostLinearLayout& names = texts.add<HostLinearLayout>().across().gap(3);
  m_left = names.add<HostLabel>().font(14, Weight::Medium).color(Ink).maxWidth(NameWidth);
  names.add<HostLabel>().text("&").font(14).color(Rose);
  m_right = names.add<HostLabel>().font(14, Weight::Medium).color(Ink).maxWidth(NameWidth);
  m_value = texts.add<HostLabel>().font(11, Weight::Medium).color(white()).height(17).padding({7, 0, 8, 0});
  m_value->corner(8.5).background(Rose);
  m_text = texts.add<HostLabel>().font(11).color(Muted).maxWidth(room.screen().column - Left - 15);
  m_tag = row.add<PairTag>().right(12).top(10);
}

void PairRow::show(const Value& pair, bool tappable) {
  const std::string text = pair["text"].text();
  m_left->text(pair["left"]["name"].text());
  m_right->text(pair["right"]["name"].text());
  const std::string value = ' ' + valueOf(m_board, pair) + std::string(m_board.unit);
  m_value->text(StyledText().addPicture("heart_white", {10, 10}).add(value));
  m_text->text(text).gone(text.empty());
  m_tag->show(m_board, pair);
  // Joining stays off, so faces in a row open cards on both boards.
  m_faces.show(pair, tappable);
}

// ---- On a card

PairCard::PairCard(HostView& cell, RoomContext& room, const PairBoard& board)
    : m_board(board),
      m_card(cell.add<HostView>().left(12).right(12).top(10).bottom(0).corner(12).background(white(0.18))),
      m_place(*m_card, white()),
      m_faces(room) {
  // The place mark is built inside the card, so m_card has to be declared before m_place: members
  // are initialised in the order of their declaration. Names up to 110 wide around ±100 end 45
  // short of the middle and cannot meet.
  constexpr double Side = 62, Shift = 100;
  for (std::size_t side = 0; side < 2; ++side) {
    const double shift = side == 0 ? -Shift : Shift;
    m_faces.pictures[side] = addBorderedFace(*m_card, Side).centerX(shift).centerY(-6);
    // A slot of the same size and position lies over the face, giving the online mark a parent of
    // its own.
    HostView& slot = m_card->add<HostView>().size(Side, Side).centerX(shift).centerY(-6);
    m_online[side] = slot.add<OnlineMark>(room.page(), onlineMovie(room));
    m_names[side] =
        m_card->add<HostLabel>().font(13, Weight::Medium).color(white()).maxWidth(110).centerX(shift).centerY(38);
  }
  m_card->add<HostImageView>().image("heart").size(24, 24).centerX().centerY(-22);
  m_value = m_card->add<HostLabel>().font(20, Weight::Bold).color(white()).centerX().centerY(2);
  m_card->add<HostLabel>().text(board.unit).font(11).color(white(0.8)).centerX().centerY(21);
  m_text = m_card->add<HostLabel>().font(11).color(white(0.8)).maxWidth(280).centerX().bottom(9);
  m_tag = m_card->add<PairTag>().centerX().top(9);
}

void PairCard::show(const Value& pair, int place) {
  const bool joins = m_board.kind == PairBoards::Couples;
  m_place.show(std::to_string(place));
  for (std::size_t side = 0; side < 2; ++side) {
    const Value user = pair[side == 0 ? "left" : "right"];
    m_names[side]->text(user["name"].text());
    // The mark appears only where a tap would really lead into the room, so never for hunters.
    m_online[side]->show(joins && user["online"].num() == 1);
  }
  m_value->text(valueOf(m_board, pair));
  m_text->text(joins ? pair["text"].text() : "");
  m_tag->show(m_board, pair);
  m_faces.show(pair, true, joins);
}

}  // namespace kx::room
