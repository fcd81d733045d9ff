#include "nimbus/cards/makeRow.h"

#include <algorithm>
#include <iterator>

#include "nimbus/cards/OtherRows.h"
#include "nimbus/cards/PostCells.h"

namespace kx::nimbus {
namespace {

template <class Kind>
std::unique_ptr<FeedRow> make(HostView& cell, const CardOwner& owner) {
  return std::make_unique<Kind>(cell, owner);
}

constexpr struct Kind {
  CellType type;
  std::unique_ptr<FeedRow> (*make)(HostView& cell, const CardOwner& owner);
} Kinds[] = {
    {CellType::TextCell, make<TextCell>},
    {CellType::ImageCell, make<TextCell>},
    {CellType::AudioCell, make<TextCell>},
    {CellType::HelpCell, make<HelpCell>},
    {CellType::AnswerCell, make<AnswerCell>},
    {CellType::CommentCell, make<CommentCell>},
    {CellType::NoticeCell, make<FeedTopNoticeView>},
    {CellType::AssistantCell, make<AssistantCell>},
    {CellType::Theme8Cell, make<Theme8Cell>},
    {CellType::HotDiscussionCell, make<HotDiscussionCell>},
    {CellType::FeedTopStationView, make<FeedTopStationRow>},
    {CellType::VoteCell, make<TextCell>},
};

}  // namespace

CellType getTypeByTheme(const Value& theme) {
  const auto found = std::ranges::find_if(Kinds, [&theme](const Kind& kind) { return theme == Value(int(kind.type)); });
  return found == std::end(Kinds) ? CellType::EmptyCell : found->type;
}

std::unique_ptr<FeedRow> makeRow(CellType type, HostView& cell, const CardOwner& owner) {
  const auto found = std::ranges::find(Kinds, type, &Kind::type);
  return found == std::end(Kinds) ? nullptr : found->make(cell, owner);
}

}  // namespace kx::nimbus
