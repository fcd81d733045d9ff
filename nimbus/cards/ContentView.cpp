#include "nimbus/cards/ContentView.h"

#include "foundation/color/darkTwins.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

constexpr int WaveLines = 6, WorryLines = 2;

HostLinearLayout& addColumn(HostView& parent) {
  return parent.add<HostLinearLayout>().width(Dim::match()).padding({15, 10, 15, 0});
}

}  // namespace

StyledText foldingTail(double size) { return StyledText().add("... 全文", Quiet, size, Weight::Regular); }

ContentView::ContentView(HostView& parent, NimbusContext& nimbus, CardAct act, Kind kind)
    : m_nimbus(nimbus),
      m_act(std::move(act)),
      m_kind(kind),
      m_column(addColumn(parent)),
      m_audio(*m_column, nimbus, [this] { m_act(ActionType::audio, {}); }),
      m_vote(*m_column, nimbus, [this](int option) { m_act(ActionType::voteImage, option); }) {
  HostLinearLayout& column = *m_column;
  m_titleRow =
      column.add<HostLinearLayout>().across().width(Dim::match()).marginBottom(4).onTap([this] { textTapped(); });
  m_titleRow->add<HostImageView>().image("nimbus_question").size(24, 24).marginRight(5);
  const bool ios = nimbus.host().system.isIos();
  m_title = addText(*m_titleRow, "", 15, Ink, ios ? Weight::Medium : Weight::Regular);
  m_title->lines(WorryLines).lineSpacing(1).centerY();
  m_message = addText(column, "", 15)
                  .lines(kind == Worry ? WorryLines : WaveLines)
                  .lineSpacing(4)
                  .emotes()
                  .foldTail(foldingTail());
  m_message->width(Dim::match()).onTap([this] { textTapped(); });
  m_picture = column.add<HostImageView>().size(150, 150).corner(4).background(Line).marginTop(8).onTap(
      [this] { pictureTapped(); });
  if (ios) addDarkMask(*m_picture, 4);
  m_audio.contentView().marginTop(8).bringToFront();
  m_vote.contentView().marginTop(8).bringToFront();
}

void ContentView::updateDataAndView(const Value& post, std::string_view source, const Value& logmap, int row) {
  m_post = post;
  m_logmap = logmap;
  m_source = source;
  showText();

  const std::string picture = post["pics"][0]["small"].text();
  const bool hidden = picture.empty() || m_kind == Worry || post["ext"]["hideImage"] == Value("true");
  m_picture->gone(hidden).image(hidden ? "" : picture);
  m_audio.contentView().gone(post["audioFeedVo"]["guid"].text().empty());
  m_audio.setInfo(post);
  const bool votes = !post["voteInfo"]["icon"].text().empty();
  m_vote.contentView().gone(!votes);
  if (votes) m_vote.bindData(post, source, row);
}

void ContentView::showText() {
  const std::string title = m_post["title"].text(), content = m_post["content"].text();
  m_titleRow->gone(m_kind == Wave);
  m_title->text(title).gone(title.empty());
  StyledText text;
  if (m_kind == Wave && m_post["superFeed"]) text.addPicture("nimbus_featured", {16, 20}).add(" ");
  m_message->text(text.add(content)).gone(content.empty());
  if (m_source == SourceFrom::feed_detail) m_message->lines(0);
}

void ContentView::textTapped() {
  if (m_source == SourceFrom::feed_detail) return;
  m_act(ActionType::text, {});
  handleClickAreaAction(m_nimbus.host(), ActionType::text, m_logmap, m_source);
}

// The preview opens out of the place where the picture lies.
void ContentView::pictureTapped() {
  m_act(ActionType::image, placeOf(m_picture->frameInWindow()));
  handleClickAreaAction(m_nimbus.host(), ActionType::image, m_logmap, m_source);
}

}  // namespace kx::nimbus
