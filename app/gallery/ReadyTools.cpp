/*
 * Builds a card for choosing wings and a card of pills that each try one tool: paged cards, the
 * old-app warning, a log upload, a purchase, sharing and a counter. The constructor lays out the
 * pills; the work happens in their taps, which use the hall and nimbus contexts passed in. The
 * wing choice and the running counter are members because they have to outlive the method that
 * makes them. Results of the upload and the purchase come back in callbacks and end as toasts.
 */
#include "app/gallery/ReadyTools.h"

#include <string>

#include "app/gallery/look.h"
#include "foundation/page/warnOfOldApp.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/KZContainerController.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/ShareUtils.h"
#include "nimbus/core/widgets/packageToast.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::gallery {
namespace {

HostLinearLayout& addToolRow(HostView& card) { return card.add<HostLinearLayout>().across().gap(10); }

}  // namespace

ReadyTools::ReadyTools(HostView& column, hall::HallContext& hall, room::RoomContext& room,
                       nimbus::NimbusContext& nimbus)
    : m_page(hall.page()), m_hall(hall), m_nimbus(nimbus), m_records(room), m_coins(nimbus) {
  addWings(addCard(column, "密友的翅膀"));
  HostView& tools = addCard(column, "工具");
  HostView& first = addToolRow(tools);
  addPages(first);
  addApp(first);
  HostView& second = addToolRow(tools);
  addFeature(second);
  addCounter(second);
}

void ReadyTools::addWings(HostView& card) {
  // The trailing underscore is needed because friend is a keyword. Only the first wing is marked
  // as selected.
  const Value friend_ = parseJson(R"({"wings":[
      {"name":"羽落人间","previewType":"1","resourceMini":"wing_feather","expireTime":-1,"selected":1},
      {"name":"蔷薇之恋","previewType":"1","resourceMini":"wing_rose","expireTime":-1},
      {"name":"鎏金圣翼","previewType":"1","resourceMini":"wing_gold","expireTime":-1},
      {"name":"暗夜星翼","previewType":"1","resourceMini":"wing_night","expireTime":-1}]})");
  HostView& large = card.add<HostView>().width(Dim::match()).height(96);
  // The still image and the player share one size and place, so either can show the chosen wing.
  // Braces evaluate from left to right, which adds the player above the image.
  const hall::WingChoice::Preview preview{large.add<HostImageView>().size(110, 70).centerX().fit(PictureFit::Fit),
                                          large.add<HostSvgaPlayer>(m_page).size(110, 70).centerX(),
                                          addText(large, "", 14).centerX().bottom(4)};
  // Has to be set before the row below, which is built from the object it holds.
  m_wings = std::make_unique<hall::WingChoice>(m_hall, friend_, preview);
  constexpr double Width = 311;
  hall::addWingRow(card, *m_wings, Width);
}

void ReadyTools::addPages(HostView& row) {
  addPill(row, "分页卡片", Sky).onTap([this] {
    std::vector<hall::KZContainerController::Page> pages;
    for (const char* title : {"台球", "狼人杀", "你画我猜"}) {
      const Ref<HostView> page = makeRef<HostView>();
      addText(*page, std::string(title) + "的房间", 16, Night).center();
      pages.push_back({title, page});
    }
    // Indexes start at zero, so the sheet opens on the second of the three pages.
    hall::openContainerSheet(m_page, std::move(pages)).container.setSelectedIndex(1);
  });
}

void ReadyTools::addApp(HostView& row) {
  addPill(row, "旧版提醒").onTap([this] {
    Host& host = m_page.host();
    // Forgets that the warning was given, or a second tap could find it already marked. The system
    // flag is false only during the call and is true again right after it.
    host.preferences.remove(OldAppWarned);
    host.system.tellsPageEnd = false;
    warnOfOldApp(m_page);
    host.system.tellsPageEnd = true;
  });
  addPill(row, "日志", Mint).onTap([this] {
    m_records.upload({"画廊里的一行"},
                     [this](const HttpReply& reply) { m_page.toast(reply.ok ? "日志已上传" : "日志没有传上去"); });
  });
}

void ReadyTools::addFeature(HostView& row) {
  addPill(row, "购买", Gold).onTap([this] { buy(); });
  addPill(row, "分享", Sky).onTap([this] {
    nimbus::share(m_page.host(), {.from_type = "biz_nimbus", .scene_id = "gallery"}, m_life);
  });
}

// Runs in three steps: ask for confirmation, purchase, report. Declining ends the chain with a
// toast, so no purchase is sent. When the purchase fails, the toast shows the message that came
// with the result.
void ReadyTools::buy() {
  m_coins.showAlertWithBusinessKey("gallery_purchase", 10, [this](bool confirmed) {
    if (!confirmed) return nimbus::packageToast(m_page, "下次再买");
    m_coins.purchaseWithParam(Value::map({{"gift_id", "1"}, {"num", 1}}),
                              [this](bool success, const std::string& message) {
                                nimbus::packageToast(m_page, success ? "购买成功" : message);
                              });
  });
}

// Counts by itself; a tap counts once more and ends it, the next one begins anew.
void ReadyTools::addCounter(HostView& row) {
  HostView& pill = addPill(row, "数到 0", Pink);
  // Takes the pill's first child as its label and keeps a reference, so both the tap and the task
  // can write to it.
  const Ref<HostLabel> words(dynamic_cast<HostLabel*>(&*pill.children().front()));
  pill.onTap([this, words] {
    if (m_counting) {
      // The last count has to come before reset, which destroys the task together with the
      // callback that writes the label.
      m_counting->startRecently();
      m_counting.reset();
      return;
    }
    // Starts from zero, and the callback adds one before it writes, so the first text of a new
    // round says 1. Until then the label keeps the last number of the round before.
    m_count = 0;
    m_counting = std::make_unique<nimbus::TaskOperation>(
        m_page.loop(), 1, [this, words] { words->text("数到 " + std::to_string(++m_count)); });
  });
}

}  // namespace kx::gallery
