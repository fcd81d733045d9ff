/*
 * Shows what a card can carry besides its own words: a pill that leads to a discussion, a tail
 * with a button, and a small card for another post. Each is built once and refilled by `fillData`,
 * and hides itself when the post lacks its part. Colours, pictures and destinations come from the
 * service, with fallbacks for some colours. Clicks are recorded with the `logmap` of the
 * surrounding card, apart from those on the tail's button and on the inner post's author, which
 * just open their page.
 */
#include "nimbus/cards/PartyViews.h"

#include "foundation/color/darkTwins.h"
#include "foundation/logs/RecordUtils.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"

namespace kx::nimbus {

// ---- Discussion

FeedCellHotDiscussionView::FeedCellHotDiscussionView(HostView& parent, NimbusContext& nimbus) : m_nimbus(nimbus) {
  m_pill =
      parent.add<HostLinearLayout>().across().height(22).corner(11).padding({9, 0, 9, 0}).marginLeft(15).marginTop(10);
}

void FeedCellHotDiscussionView::fillData(const Value& post, const Value& logmap) {
  const Value tag = post["trendsTag"];
  m_pill->gone(!tag);
  const std::string light = tag["bgColor"].text(), dark = tag["darkBgColor"].text();
  // Two colours make a pair for light and dark. A light one alone serves both and may have an
  // alpha; a dark one alone is ignored and the default is used.
  const bool pair = !light.empty() && !dark.empty();
  m_pill->background(pair ? Color::pair(StringRGB(light), StringRGB(dark))
                          : StringRGBA(light.empty() ? "255,238,219,1" : light));
  showStyledRow(*m_pill, tag["content"], {.text = 4, .picture = 4, .lastPicture = 3});
  // The handler takes copies of the record and the address, so it fits this fill even though the
  // pill serves many posts.
  m_pill->onTap([this, logmap, action = tag["action"].text()] {
    recordClick(m_nimbus.host(),
                {.requireId = "17147", .page = "orbelle.home", .action = "list.content", .args = logmap});
    m_nimbus.app().openGoto(action);
  });
}

// ---- Tail

FeedCellNimbPartyView::FeedCellNimbPartyView(HostView& parent, const CardOwner& owner)
    : m_owner(owner), m_view(parent.add<HostView>().left(15).right(15).height(60).corner(8).marginTop(10).swallow()) {
  m_icon = m_view->add<HostImageView>().size(40, 40).corner(8).left(10).centerY();
  // The words take what the button leaves.
  HostLinearLayout& row = m_view->add<HostLinearLayout>().across().gap(10).left(60).right(12).height(Dim::match());
  HostView& words = row.add<HostView>().weight(1).height(Dim::match());
  m_title = addText(words, "", 14, Ink, Weight::Medium).left(0).right(0).centerY(-10);
  m_words = addText(words, "", 12, Quiet).left(0).right(0).centerY(11);
  m_button = addText(row, "", 13, Brand, Weight::Medium).height(Dim::match());
}

void FeedCellNimbPartyView::fillData(const Value& tail, const Value& logmap) {
  const Value source = tail["source"];
  m_view->gone(!tail);
  const std::string ground = source["bgColor"].text(), button = source["button"]["text"].text();
  m_view->background(ground.empty() ? Color::pair({255, 252, 237}, white(0.06)) : groundPair(StringRGB(ground)));
  m_icon->image(source["icon"].text());
  m_title->text(source["title"].text());
  m_words->text(source["desc"].text());
  // The arrow comes only with words, so a tail without a button text doesn't show a lone "›".
  m_button->text(button.empty() ? "" : button + " ›");
  // The taps keep a reference to these widgets, which therefore have to outlive the view.
  const VelaWidgets& app = m_owner.nimbus.app();
  m_button->onTap([&app, to = source["button"]["btnGoto"].text()] { app.openGoto(to); });
  m_view->onTap([this, &app, logmap, to = source["tailGoto"].text()] {
    // Recorded only if a page really opened, unlike the pill above, which records first.
    if (app.openGoto(to)) handleClickAreaAction(m_owner.nimbus.host(), ActionType::tail, logmap, m_owner.from);
  });
}

// ---- A post within a card

FeedAudioPartyView::FeedAudioPartyView(HostView& parent, NimbusContext& nimbus) : m_nimbus(nimbus) {
  m_view = parent.add<HostLinearLayout>()
               .width(Dim::match())
               .padding({12, 12, 12, 12})
               .corner(8)
               .background(Panel)
               .marginTop(10);
  m_view->onTap([this] { open(); });
  HostView& head = m_view->add<HostView>().width(Dim::match()).height(24);
  m_photo = head.add<HostImageView>().size(24, 24).corner(12).background(Line).left(0).centerY();
  m_name = addText(head, "", 13, Soft).left(30).right(70).centerY();
  m_likes = addText(head, "", 12, Quiet).right(22).centerY();
  head.add<HostImageView>().image("nimbus_like").size(18, 18).right(0).centerY().swallow();  // it only decorates
  m_text = addText(*m_view, "", 14).lines(2).emotes().width(Dim::match()).marginTop(8);
  // The sound view gets the same `open` as the card, so a tap passed on by it leads to the same
  // page and record.
  m_audio = std::make_unique<AudioView>(*m_view, nimbus, [this] { open(); });
  m_audio->contentView().marginTop(8);
}

void FeedAudioPartyView::fillData(const Value& post, const Value& logmap) {
  const Value author = post["userVo"];
  m_view->gone(!author);
  // `open` reads these two at the time of the tap, since its handlers are set once in the
  // constructor; they must be replaced on each fill.
  m_post = post;
  m_logmap = logmap;
  m_photo->image(pictureOf(m_nimbus, author["photo"].text()));
  m_name->text(nameOf(author));
  // Name and photo lead to the author rather than to the post, and take the address along because
  // it changes with each fill.
  m_name->onTap([this, to = author["avatarGoto"].text()] { m_nimbus.app().openGoto(to); });
  m_photo->onTap([this, to = author["avatarGoto"].text()] { m_nimbus.app().openGoto(to); });
  m_likes->text(formatNumber(post["likeNum"].num()));
  m_text->text(post["content"].text());
  // Posts of other kinds hide the sound part. It is still given the post below, so it isn't left
  // with the one before.
  m_audio->contentView().gone(post["feedTypeEnum"].text() != FeedCellType::AUDIO);
  m_audio->setInfo(post);
}

// Serves both the card and its sound view. The click is recorded first and counts even if no page
// opens.
void FeedAudioPartyView::open() {
  handleClickAreaAction(m_nimbus.host(), ActionType::radioParty, m_logmap, SourceFrom::feed);
  m_nimbus.app().openGoto(m_post["detailGoto"].text());
}

}  // namespace kx::nimbus
