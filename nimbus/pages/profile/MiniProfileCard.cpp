/*
 * Shows somebody's short profile on a card, and offers that card as a layer over the current page.
 * showMiniProfile adds the layer, whose constructor builds the card, asks for the profile and
 * starts the zoom at the same time; the answer reaches the card later through fillData. The talk
 * button and a tap beside the card both end in close, which fades the layer out before it tells
 * the caller. MiniProfileCard, requestProfile and recordTalk don't depend on the layer, so a page
 * can use them by itself.
 */
#include "nimbus/pages/profile/MiniProfileCard.h"

#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// Rise is how far the photo stands out above the body, and WithWords is the height added for his
// own words.
constexpr double Photo = 80, Rise = 22, BodyHeight = 324, WithWords = 40;
constexpr Color BrandPair = Color::pair(Brand, {69, 111, 220});

}  // namespace

// The pointer given to done refers to a local value, so it holds only during that call; copy what
// is needed later. An empty id makes no request: the null is posted instead, so that done doesn't
// run inside this function.
void requestProfile(const NimbusContext& nimbus, const UserId& userId, const LifeSign& owner,
                    std::function<void(const Value* profile)> done) {
  if (userId.empty()) return nimbus.page().post(owner, [done = std::move(done)] { done(nullptr); });
  nimbus.api().call(URLType::UserProfile, {{"userId", userId}}, owner, [done = std::move(done)](const ApiReply& reply) {
    // Null means a refused reply or one without a data map. If only the profile is lacking, done
    // gets an empty map, and the card then shows fallbacks.
    const Value profile = reply.data["profile"].isMap() ? reply.data["profile"] : Value::map();
    done(reply.ok && reply.reply["data"].isMap() ? &profile : nullptr);
  });
}

void recordTalk(const NimbusContext& nimbus, const UserId& userId) {
  recordClick(nimbus.host(), {.requireId = "16947",
                              .page = "orbelle.home",
                              .action = "pop.talk",
                              .args = Value::map({{"orvane_id", userId}, {"source", "orbelle_atmosphere"}})});
}

// m_view has to be declared before m_tip, which is built on it, since members are initialised in
// the order of their declaration. setHeight comes last because it needs both m_view and m_body.
MiniProfileCard::MiniProfileCard(HostView& parent, NimbusContext& nimbus, bool full, std::function<void()> talk)
    : m_nimbus(nimbus),
      m_isFull(full),
      m_view(parent.add<HostView>().width(Dim::match()).bottom(0).swallow()),
      m_tip(nimbus.page(), *m_view) {
  m_body = m_view->add<HostLinearLayout>().width(Dim::match()).bottom(0).background(Box).corner(15, Corners::Top);
  // Of the 80 high photo, 22 stand above the body and 58 reach into it, so a padding of 73 leaves
  // 15 between the photo and the name.
  m_body->padding({0, 73, 0, 0}).contentGravity({Align::Center, Align::Start});
  m_photo = m_view->add<HostImageView>().size(Photo, Photo).corner(Photo / 2).border(1.5, Box).background(Paper);
  m_photo->top(0).centerX();
  // From 70 to 86, the badge straddles the photo's lower edge at 80. It stays away until fillData
  // finds a machine.
  m_ai = addText(*m_view, "AI", 10, white(), Weight::Semibold).align(Align::Center).size(24, 16).corner(8);
  m_ai->background(BrandPair).border(1.5, Box).top(70).centerX().gone();
  addBody();
  addTalk(std::move(talk));
  setHeight(0);
}

void MiniProfileCard::addBody() {
  m_name = addText(*m_body, "", 20, Ink, Weight::Semibold).height(28);
  m_desc = addText(*m_body, "", 14, Ink.withAlpha(0.4)).lines(2).lineSpacing(3).align(Align::Center).gone();
  m_desc->left(30).right(30).marginTop(5);
  HostLinearLayout& glow = m_body->add<HostLinearLayout>().across().marginTop(m_isFull ? 15 : 6);
  m_glow = addText(glow, "", 14, Quiet).centerY();
  m_explain = glow.add<HostImageView>().image("nimbus_explain").size(14, 14).marginLeft(5).centerY();
  glow.onTap([this] { m_tip.show(*m_explain); });
  HostLinearLayout& tiles = m_body->add<HostLinearLayout>().across().gap(10).marginTop(20);
  for (int i = 0; i < 3; ++i) m_tiles.emplace_back(tiles);
}

// The note on daily use shows at once on the short card. The full card holds it back until
// fillData knows whether he is a machine.
void MiniProfileCard::addTalk(std::function<void()> talk) {
  const bool ios = m_nimbus.host().system.isIos();
  HostLinearLayout& button = m_body->add<HostLinearLayout>().left(22.5).right(22.5).height(55).corner(27.5);
  button.marginTop(m_isFull && !ios ? 40 : 50).background(BrandPair).onTap(std::move(talk));
  button.contentGravity({Align::Center, Align::Center});
  addText(button, "聊一聊", 15, white(), Weight::Semibold);
  m_note = addText(button, "每日可用1次", 10, white(0.7)).gone(m_isFull);
}

// Starts from BodyHeight each time, so filling the card twice doesn't make it grow. With 40 more
// and a home bar of 34 the body is 398 high, and the view with the risen photo 420.
void MiniProfileCard::setHeight(double more) {
  const double body = BodyHeight + more + m_nimbus.page().window().homeBarHeight();
  m_height = body + Rise;
  m_body->height(body);
  m_view->height(m_height);
}

void MiniProfileCard::fillData(const Value& profile) {
  m_photo->image(pictureOf(m_nimbus, profile["photo"].text()));
  m_name->text(profile["name"].text());
  m_glow->text(glowText(profile["lightCount"].whole()));
  constexpr std::pair<std::string_view, std::string_view> Counts[] = {
      {"commentCount", "参与讨论"}, {"likeCount", "发出赞"}, {"postCount", "电波数"}};
  // Counts must have at least as many entries as addBody makes tiles, now three, as the index runs
  // over the tiles.
  for (std::size_t i = 0; i < m_tiles.size(); ++i)
    m_tiles[i].show(countText(profile[Counts[i].first].num()), Counts[i].second);
  // The short card ends here and keeps what the constructor set: no badge, no words, no added
  // height.
  if (!m_isFull) return;
  const bool isMachine = profile["companionAi"].isNumber() && profile["companionAi"].num() == 1;
  m_ai->gone(!isMachine);
  m_note->gone(isMachine);
  const std::string words = profile["desc"].text();
  m_desc->gone(words.empty()).text(words);
  // Words add 40. Without them Android still gets 20, and other systems nothing.
  setHeight(!words.empty() ? WithWords : m_nimbus.host().system.isAndroid() ? WithWords / 2 : 0);
}

// ---- Over a page

namespace {

// It zooms with its ground. The view tree owns it.
class MiniProfileLayer : public Chained<MiniProfileLayer, HostView> {
 public:
  MiniProfileLayer(NimbusContext& nimbus, UserId userId, std::function<void()> dismissed)
      : m_nimbus(nimbus),
        m_userId(std::move(userId)),
        m_dismissed(std::move(dismissed)),
        m_card(*this, nimbus, false, [this] { talk(); }) {
    fill().background(black(0.5)).onLeave([this] { close(); });
    requestProfile(nimbus, m_userId, m_life, [this](const Value* profile) {
      if (profile) m_card.fillData(*profile);
    });
    zoom(0, 1).start();
  }

 private:
  // One formula serves both ways: the scale goes with the alpha, from 0.8 at 0 to 1 at 1.
  HostAnimation zoom(double from, double to) {
    return m_nimbus.page()
        .animate(*this)
        .alpha(from, to)
        .scale(0.8 + from / 5, 0.8 + to / 5)
        .seconds(0.2)
        .curve(Curve::Accel);
  }
  void talk() {
    // Without an id there is nobody to talk to, so the tap is not recorded and the layer stays.
    if (m_userId.empty()) return;
    recordTalk(m_nimbus, m_userId);
    m_nimbus.open().gotoChat(m_userId, PageAnimation::None);
    close();
  }
  void close() {
    // Disabled before the fade, so that another tap during its 0.2 seconds can't start a second
    // close.
    enabled(false);
    zoom(1, 0)
        .onEnd(m_life,
               [this](bool) {
                 // Copied to a local first, so that the call after silence doesn't read a member
                 // of this layer.
                 const auto dismissed = m_dismissed;
                 silence(*this);
                 if (dismissed) dismissed();
               })
        .start();
  }

  NimbusContext& m_nimbus;
  const std::string m_userId;
  const std::function<void()> m_dismissed;
  MiniProfileCard m_card;
  // Declared last and so destroyed first, before the card that the callbacks bound to it use.
  Lifetime m_life;
};

}  // namespace

void showMiniProfile(NimbusContext& nimbus, UserId userId, std::function<void()> dismissed) {
  nimbus.page()
      .window()
      .above(PageWindow::Above::Dialog)
      .add<MiniProfileLayer>(nimbus, std::move(userId), std::move(dismissed));
  recordExposure(nimbus.host(), {.requireId = "16946", .page = "orbelle.home", .action = "content.profile_present"});
}

}  // namespace kx::nimbus
