/*
 * Shows what labels and buttons can do, one card for each theme. Two of them react: the story
 * unfolds and folds again, and the first button counts taps. Their labels are kept as members so
 * that the tap handlers can change them after construction.
 */
#include "app/gallery/TextWall.h"

#include <string>

#include "app/gallery/look.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::gallery {
namespace {

constexpr std::string_view Story =
    "每到周五晚上，星沙的灯一盏一盏亮起来，朋友们从城市的各个角落赶来。"
    "有人带着吉他，有人带着故事，还有人只带着一双耳朵。"
    "房主数到三，麦克风亮起，今晚的第一局就这样开始了。"
    "输了的人唱一首歌，赢了的人点下一首歌。";

}  // namespace

TextWall::TextWall(HostView& in, PageHost&) {
  HostView& column = addWall(in);

  HostLinearLayout& heading = addCard(column, "渐变与字重");
  heading.add<HostLabel>()
      .text("星沙夜局")
      .font(34, Weight::Bold)
      .gradientText({{255, 224, 130}, Gold, {255, 138, 128}});
  HostLinearLayout& weights = heading.add<HostLinearLayout>().across().gap(16);
  // The first entry spells out the pair and so gives the list its type; the braces after it become
  // the same pair.
  for (const auto& [name, weight] : {std::pair{"常规", Weight::Regular},
                                     {"中等", Weight::Medium},
                                     {"半粗", Weight::Semibold},
                                     {"粗体", Weight::Bold}})
    weights.add<HostLabel>().text(name).font(17, weight).color(white());

  buildStory(addCard(column, "长文，点一下展开"));

  HostLinearLayout& mixed = addCard(column, "一行里的几种样子");
  StyledText news;
  news.add("小满", Gold, 15, Weight::Semibold)
      .add(" 送给 ", Quiet)
      .add("阿澈", Sky, 15, Weight::Semibold)
      .add(" 一束星光 ");
  news.add("×99", Pink, 20, Weight::Bold);
  // The run before the number comes without size or colour, which leaves both to the label. With
  // lines(0) the text may take as many lines as it needs.
  mixed.add<HostLabel>().text(news).font(15).color(white()).lines(0);

  buildButtons(addCard(column, "按钮"));
}

void TextWall::buildStory(HostView& card) {
  StyledText tail;
  tail.add("… ").add("展开", Gold);
  m_story = card.add<HostLabel>()
                .text(Story)
                .font(15)
                .color(white(0.85))
                .lines(3)
                .lineSpacing(6)
                .foldTail(tail)
                .width(Dim::match());
  // The whole label takes the tap, not just the coloured word at its end. The flag turns over
  // first and then picks the limit: the first tap gives 0, which means no limit, the next one 3
  // again.
  m_story->onTap([this] {
    m_unfolded = !m_unfolded;
    m_story->lines(m_unfolded ? 0 : 3);
  });
}

void TextWall::buildButtons(HostView& card) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(12);
  HostView& heart = addPill(row, "喜欢");
  heart.shadow({Pink.withAlpha(0.45), {0, 6}, 14});
  // m_count is filled in only at the end of this method, which is early enough because a tap comes
  // later. The number goes up before it is written, so the first tap shows 129. Both places must
  // build the text alike.
  heart.onTap([this] { m_count->text(std::to_string(++m_hearts) + " 人喜欢"); });
  addPill(row, "描边", clear()).border(1, white(0.5));
  addPill(row, "不可用", white(0.12)).alpha(0.5).enabled(false);
  m_count = addText(card, std::to_string(m_hearts) + " 人喜欢", 13, Quiet);
}

}  // namespace kx::gallery
