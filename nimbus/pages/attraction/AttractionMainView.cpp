/*
 * Builds the attraction page's view and switches it between waiting and receiving. The constructor
 * lays ground, lights, price and publish area over each other and ends in the waiting state, with
 * receiving blocked until updateInfo brings the service's configuration. Taps are passed to the
 * two actions given by the caller, which in turn calls startSlave and revert; both go through
 * receiving, so texts and touch areas change together.
 */
#include "nimbus/pages/attraction/AttractionMainView.h"

#include <string>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view PriceKey = "Nimbus_drift_star_cost";
constexpr double PriceShown = 5, PanelHeight = 123.5, PublishArea = 148.5, PriceHeight = 30;
// The offset is 6 + 46 / 2 = 29 from the middle, which puts the upper edge of the 46 high button 6
// below it.
constexpr double StartHeight = 46, BelowMiddle = 6 + StartHeight / 2;  // it begins below the light's middle

// As wide as the page, also when the phone is unfolded. `shape` is the height of a width of 1.
void keepWide(NimbusContext& nimbus, HostView& view, double shape) {
  // Sets the size anew with each page size: the lower ground with its shape of 200 / 375 is 200
  // high on a page 375 wide and 400 high on one of 750.
  nimbus.page().window().onSize(view, [&view, shape](Size page) { view.size(page.width, page.width * shape); });
}

}  // namespace

AttractionMainView::AttractionMainView(HostView& parent, NimbusContext& nimbus, Actions actions)
    : m_nimbus(nimbus), m_actions(std::move(actions)) {
  buildGround(parent);
  buildLights(parent);
  buildPrice(parent);
  buildPublish(parent);
  // Touches views from all the build methods except the ground, so it has to follow them.
  revert();
  // Apart from gone, which receiving switches: revert shows this area again but does not enable
  // it. Only updateInfo does.
  m_middle->enabled(false);
}

void AttractionMainView::buildGround(HostView& parent) const {
  keepWide(m_nimbus, parent.add<HostImageView>().image("nimbus_attraction_bottom").bottom(0), 200. / 375);
  keepWide(m_nimbus, parent.add<HostImageView>().image("nimbus_attraction_top", "nimbus_attraction_top_dark").top(0),
           300. / 375);
}

void AttractionMainView::buildLights(HostView& parent) {
  for (Ref<HostSvgaPlayer>* light : {&m_idle, &m_whirl}) {
    *light = parent.add<HostSvgaPlayer>(m_nimbus.page()).center().touchable(false);
    keepWide(m_nimbus, **light, 1624. / 750);
  }
  // The whirl runs once per play; the idle light gets no such limit.
  m_whirl->loops(1);
}

void AttractionMainView::buildPrice(HostView& parent) {
  const double top = m_nimbus.host().system.statusBarHeight + NavView::Height + 10;
  m_price = parent.add<HostLinearLayout>().across().height(PriceHeight).corner(15).background(Panel).top(top).centerX();
  m_price->padding({12, 0, 12, 0}).hidden();
  m_start = addText(parent, "点击接收电波", 16, white(), Weight::Medium).align(Align::Center);
  m_start->size(160, StartHeight).corner(StartHeight / 2).background(Brand).centerX().centerY(BelowMiddle);
  m_receiving = addText(parent, "", 16, Soft).height(StartHeight).centerX().centerY(BelowMiddle);
  // Added after the button and transparent, it takes the taps for the whole area between price and
  // publish area, not just for the button.
  m_middle = parent.add<HostView>().left(0).right(0).top(top + PriceHeight).bottom(PublishArea);
  m_middle->onTap([this] { m_actions.receive(); });
}

void AttractionMainView::buildPublish(HostView& parent) {
  HostView& panel = parent.add<HostView>().left(0).right(0).bottom(0).height(PanelHeight);
  m_prompt = addText(panel, "", 14, Soft).centerX().top(8);
  m_publish = addText(panel, "发布电波", 16, Ink, Weight::Medium).align(Align::Center).size(200, 46).corner(23);
  m_publish->background(Panel).border(0.5, Line).centerX().top(38);
  // Reaches 25 higher than the panel it covers, 148.5 against 123.5, so a tap near the publish
  // button counts as well.
  m_bottom = parent.add<HostView>().left(0).right(0).bottom(0).height(PublishArea);
  m_bottom->onTap([this] { m_actions.publish(); });
}

// ---- What the service says

void AttractionMainView::updateInfo(const Value& config) {
  // Without both numbers the price line stays as it is, yet receiving is still enabled below.
  if (config["starCost"] && config["driftPrice"]) showPrice(config);
  if (const Value prompt = config["publishDesc"]) m_prompt->text(prompt.text());
  m_middle->enabled(true);
}

// The price is told when it is new to the user.
void AttractionMainView::showPrice(const Value& config) {
  const double cost = config["starCost"].num(), price = config["driftPrice"].num();
  // Empties the line first, so a second configuration doesn't add to the first.
  m_price->removeAll();
  m_price->add<HostImageView>().image("nimbus_explain").size(14, 14).marginRight(4).centerY();
  addText(*m_price, "接收到电波后消耗", 12, Soft).centerY();
  // A differing regular price is shown struck through, by a line of height 1 across its middle,
  // before the cost.
  if (price != cost) {
    HostView& old = m_price->add<HostView>().marginLeft(4).centerY();
    addText(old, Value(price).text(), 12, Quiet);
    old.add<HostView>().left(0).right(0).height(1).centerY().background(Quiet);
  }
  addText(*m_price, Value(cost).text() + "流星", 12, Brand).marginLeft(4).centerY();

  TextStore& kept = m_nimbus.host().preferences;
  // Has to be read before the new cost is stored below. With 20 stored, a cost of 20 stays hidden,
  // while 30 is shown for five seconds and then stored. A stored 0 counts as unknown, so a cost of
  // 0 is shown each time.
  const double known = Value(kept.get(PriceKey, "0")).num();
  m_price->hidden(known != 0 && known == cost);
  m_nimbus.page().after(PriceShown, m_life, [this] { m_price->hidden(); });
  kept.set(PriceKey, Value(cost).text());
}

// ---- Receiving

void AttractionMainView::startSlave(bool isFree) {
  m_receiving->text(isFree ? "免费接收电波中..." : "正在接收电波...");
  receiving(true);
  m_idle->stop();
  m_whirl->play("nimbus_attraction_turn");
}

void AttractionMainView::revert() {
  receiving(false);
  m_whirl->stop();
  m_idle->play("nimbus_attraction");
}

// While receiving, neither area takes a tap, so no second request and no publishing can start; the
// publish button is dimmed to show it.
void AttractionMainView::receiving(bool on) {
  m_start->hidden(on);
  m_middle->gone(on);
  m_receiving->hidden(!on);
  m_bottom->enabled(!on);
  m_publish->alpha(on ? 0.4 : 1);
}

}  // namespace kx::nimbus
