/*
 * Shows the letter itself: greeting, title, content and a picture, added straight to the column of
 * the caller. The constructor fixes their order, fillData sets what they show, and a tap on the
 * picture hands the stored worry to the action handler.
 */
#include "nimbus/pages/questions/WorryText.h"

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"

namespace kx::nimbus {

WorryText::WorryText(HostLinearLayout& column, NimbusContext& nimbus) : m_nimbus(nimbus) {
  const auto line = [&column](std::string_view text, double size, double above) -> HostLabel& {
    return addText(column, text, size).lines(0).lineSpacing(6).marginLeft(Side).marginRight(Side).marginTop(above);
  };
  column.add<HostImageView>().image("nimbus_quotation").size(22, 18).marginLeft(Side).marginTop(18);
  line("你好，陌生人", 15, 10).color(Soft);
  m_title = line("", 17, 8).font(17, Weight::Semibold);
  m_content = line("", 15, 8).lineSpacing(10);
  m_picture = column.add<HostImageView>().size(150, 150).corner(8).background(Panel).marginLeft(Side).marginTop(12);
  m_picture->gone().onTap([this] { preview(); });
}

void WorryText::fillData(const Value& worry) {
  m_worry = worry;
  m_title->text(worry["title"].text());
  const std::string content = worry["content"].text();
  // An empty content gives up its space, while the title label stays.
  m_content->text(content).gone(content.empty());
  // Some show their picture to nobody else.
  const bool isHidden = worry["ext"]["hideImage"].text() == "true" && !sameId(worry["userId"], m_nimbus.user().id());
  // A hidden picture and a missing one both end as an empty path, so one check removes the view.
  // With hideImage "true" the author still sees it.
  const std::string picture = isHidden ? "" : worry["pics"][0]["small"].text();
  m_picture->image(picture).gone(picture.empty());
}

void WorryText::preview() {
  // The frame is read at the tap, because scrolling moves the picture.
  m_nimbus.actions().handleFeedAction(ActionType::image, m_worry, placeOf(m_picture->frameInWindow()));
}

}  // namespace kx::nimbus
