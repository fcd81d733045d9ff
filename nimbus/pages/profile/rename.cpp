/*
 * Sells the user a new name. rename compares the price with the stars in the profile, asks for
 * confirmation and opens a sheet with a text field. Saving hands a payment step to the Sale, and
 * that step sends the name to the service. A good answer goes to FeatureUser::renamed, to done and
 * to the sale; a lost one is followed by a look at the profile. Meanwhile the sheet listens to the
 * sale and closes when its field holds the name being paid for, the old one or the profile's.
 */
#include "nimbus/pages/profile/rename.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/question/Sale.h"
#include "foundation/sheet/endDialog.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double PanelHeight = 508, FadeTime = 0.1, RiseTime = 0.15;
constexpr int MostCharacters = 10;

// A dark sheet with one line to write, which rises with the keyboard. The view tree owns it.
class ProfileEditNameView : public Chained<ProfileEditNameView, HostView> {
 public:
  using Done = std::function<void(const Value& answer)>;
  ProfileEditNameView(NimbusContext& nimbus, const Value& profile, Sale& sale, Done done)
      : m_nimbus(nimbus), m_profile(profile), m_before(profile["name"].text()), m_sale(sale), m_done(std::move(done)) {
    offer();
    fill().background(black(0.4)).onLeave([this] { dismiss(); });
    // Its other half lies below the screen until it rises.
    m_panel = add<HostLinearLayout>().width(Dim::match()).height(2 * PanelHeight).bottom(-PanelHeight).swallow();
    m_panel->background(Pill).corner(15, Corners::Top);
    m_panel->contentGravity({Align::Center, Align::Start});
    addTop();
    addField(m_before);
    addText(*m_panel, "保存", 15, Pill, Weight::Medium)
        .align(Align::Center)
        .height(55)
        .left(15)
        .right(15)
        .marginTop(130)
        .corner(27.5)
        .background(white())
        .onTap([this] { clickSave(); });
    followKeyboard();
    m_nimbus.page().animate(*this).alpha(0, 1).seconds(FadeTime).start();
  }

 private:
  // The name that was saved on an earlier sheet may come while the user writes another one here: he goes on.
  void offer() {
    m_sale.offerOn(*this, [this] {
      const std::string name = m_field->text();
      // m_saved is empty until a payment begins, and an empty optional equals no string. With
      // "Ann" at the opening and "Bob" saved from an earlier sheet, a field with either name
      // closes this one; "Cat" keeps it open and listens again.
      if (name == m_saved || name == m_before || name == m_profile["name"].text()) return dismiss();
      offer();
    });
  }

  void addTop() {
    HostView& bar = m_panel->add<HostView>().width(Dim::match()).height(50);
    addNightText(bar, "修改昵称", 16, 1, Weight::Medium).center();
    HostView& close = bar.add<HostView>().size(60, 50).left(0).onTap([this] { dismiss(); });
    close.add<HostImageView>().image("close").size(24, 24).left(15).centerY();
    addLine();
    HostView& circle = m_panel->add<HostView>().size(50, 50).corner(25).border(1, white(0.1)).marginTop(27);
    circle.add<HostImageView>().image("nimbus_edit").size(24, 24).center();
    addNightText(*m_panel, "你的昵称是？", 22, 1, Weight::Medium).marginTop(13);
    addNightText(*m_panel, "支持2-10个字，符号仅支持 - 和 _", 17, 0.4).marginTop(3);
  }
  void addLine() { m_panel->add<HostView>().height(0.5).left(15).right(15).background(white(0.04)); }

  void addField(std::string_view name) {
    HostView& row = m_panel->add<HostView>().height(54).left(15).right(15).marginTop(30);
    m_field = row.add<HostEditText>().placeholder("昵称不能为空", white(0.5)).font(17).color(Apricot);
    m_field->cursorColor(Apricot).singleLine().returnKey(ReturnKey::Done).maxLength(MostCharacters).text(name);
    // The right padding equals the width of the clear button, which keeps the text from running
    // under it.
    m_field->fill().padding({0, 0, 45, 0});
    row.add<HostView>()
        .size(45, 54)
        .right(0)
        .onTap([this] { m_field->text(""); })
        .add<HostImageView>()
        .image("close_gray")
        .size(16, 16)
        .center();
    addLine();
    m_field->showKeyboard();
  }

  void followKeyboard() {
    // On iOS a keyboard 300 high gives 180 - 300 = -120, so the panel rises by 120; one of 150
    // gives 30, which min cuts to 0.
    const double covered = m_nimbus.host().system.isIos() ? 180 : 165;  // so much of the panel may lie behind it
    // A keyboard that lies on the desk covers nothing: the panel never sinks.
    m_nimbus.page().window().onKeyboard(
        m_life, *this, [this, covered](PageWindow::Keyboard now) { moveBy(std::min(0., covered - now.height)); });
  }
  void moveBy(double down) { m_nimbus.page().animate(*m_panel).y({}, down).seconds(RiseTime).start(); }

  void clickSave() {
    const std::string name = m_field->text();
    if (name.empty()) return m_nimbus.toast("昵称不合规范");
    // The payment step may run after the sheet is gone, so this write goes through m_life.guard
    // and the step itself does not capture this.
    const std::function<void()> begun = m_life.guard([this, name] { m_saved = name; });
    m_sale.buy({.pay =
                    [&nimbus = m_nimbus, name, begun, done = m_done](const Sale::Ended& ended) {
                      // m_saved must hold the name before the request leaves, or offer could not
                      // tell that the answer belongs to this sheet.
                      begun();
                      save(nimbus, name, ended, done);
                    },
                .wish = name});
  }

  // Once it is on its way all pages must hear of it, also when the user has closed the sheet meanwhile.
  static void save(NimbusContext& nimbus, const std::string& name, const Sale::Ended& ended, const Done& done) {
    const auto tell = [&host = nimbus.host()](const ApiReply& reply) {
      if (reply.ok && reply.reply["data"].isMap()) FeatureUser::renamed(host, reply.data["name"]);
    };
    // The two receivers have different lifetimes: tell is bound to the host and captures just
    // that, so it still works after the page has closed; the second uses nimbus and is bound to
    // the page.
    nimbus.api().call(URLType::UserNameEdit, {{"name", name}}, nimbus.host().life(), tell, nimbus.life(),
                      [&nimbus, name, ended, done](const ApiReply& reply) {
                        if (reply.ok && !reply.reply["data"].isMap()) return;
                        // done runs before ended, so whatever it writes is in place when the sale
                        // hears of the end.
                        if (reply.ok) done(reply.data);
                        ended(reply);
                        if (reply.isLost()) lookUp(nimbus, name, ended, done);
                      });
  }

  // It may have been saved, though the answer was lost.
  static void lookUp(NimbusContext& nimbus, const std::string& name, const Sale::Ended& ended, const Done& done) {
    constexpr Operation Look = URLType::needed(URLType::quiet(URLType::UserProfile));
    nimbus.api().call(Look, {{"userId", nimbus.user().id()}}, nimbus.life(),
                      [&host = nimbus.host(), name, ended, done](const ApiReply& reply) {
                        if (!reply.ok) return;
                        const Value profile = reply.data["profile"];
                        FeatureUser::renamed(host, profile["name"]);
                        done(profile);
                        // renamed and done get the profile's name whatever it is, but the sale
                        // needs a match: with "Bob" asked for and "Ann" found, ended is not called
                        // again after the lost reply.
                        if (profile["name"] == Value(name)) ended(Sale::End::Sold);
                      });
  }

  void dismiss() {
    // exchange returns the old flag, so the first call passes and later ones stop; a tap and the
    // sale may both ask for this during the fade.
    if (std::exchange(m_isLeaving, true)) return;
    enabled(false);
    m_field->hideKeyboard();
    m_nimbus.page()
        .animate(*this)
        .alpha(1, 0)
        .seconds(FadeTime)
        .onEnd(m_life, [this](bool) { endDialog(*this, m_life); })
        .start();
  }

  NimbusContext& m_nimbus;
  const Value m_profile;  // the page's own: it gets the new name
  const std::string m_before;
  Sale& m_sale;
  const Done m_done;
  std::optional<std::string> m_saved;  // the name that is being paid for from this sheet
  bool m_isLeaving = false;
  Ref<HostLinearLayout> m_panel;
  Ref<HostEditText> m_field;
  // Declared last and so destroyed first: its guards lapse while the other members still exist.
  Lifetime m_life;
};

}  // namespace

void rename(NimbusContext& nimbus, const Value& profile, Sale& sale, const LifeSign& owner,
            std::function<void(const Value& answer)> done) {
  // Recorded before the price is checked, so taps by users with too few stars count too.
  recordClick(nimbus.host(), {.requireId = "12173", .page = "orbelle.profile", .action = "content.alter_name"});
  const std::int64_t cost = profile["starConsumeEditName"].whole();
  // Having exactly the price is enough: 10 of 10 passes, 9 of 10 ends here with a toast.
  if (cost > profile["starCount"].whole()) return nimbus.toast("拥有" + std::to_string(cost) + "流星才能修改昵称");
  PageHost& page = nimbus.page();
  const double wait = nimbus.host().system.isIos() ? 0.4 : 0.15;
  // This runs after rename has returned, so profile, owner and done are held by copy. The sale is
  // held by reference and must outlive the sheet.
  const auto write = [&nimbus, &page, &sale, profile, owner, done = std::move(done)] {
    page.window()
        .above(PageWindow::Above::Dialog)
        .add<ProfileEditNameView>(nimbus, profile, sale, [owner, done](const Value& answer) {
          if (owner.on()) done(answer);
        });
  };
  const std::string question = "将消耗" + std::to_string(cost) + "流星，是否继续？";
  showNormalRemindAlert(
      nimbus, {.title = "更换昵称", .message = question, .confirm = "继续", .onConfirm = [&page, wait, write] {
                 page.after(wait, page.life(), write);
               }});
}

}  // namespace kx::nimbus
