/*
 * Builds the head of a profile page and keeps it in step with one profile map, m_model. The
 * constructor lays out the views, with those that need data hidden; fillData then stores the map
 * and lets the smaller updates read from it, so the model has to be set before any of them runs.
 * The three tiles are filled separately by updateAccompanyTime, which reads the same model. A new
 * photo that arrives as news is shown and written back into the model, because later taps are
 * decided by it.
 */
#include "nimbus/pages/profile/ProfileNewHeaderView.h"

#include <utility>
#include <vector>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/profile/ProfileAlerts.h"
#include "nimbus/pages/profile/roleSheet.h"
#include "nimbus/pages/profile/tagList.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

constexpr double Blur = 10, SetBlurredAfter = 0.1;

// The glow value's colours, by its level.
const std::vector<Color> Shimmers[] = {
    {Color::rgb(0x8C8C8C), Color::rgb(0xB3B3B3), Color::rgb(0xE6E6E6), Color::rgb(0xB3B3B3), Color::rgb(0x8C8C8C)},
    {Color::rgb(0x678BA6), Color::rgb(0x5E9CBF), Color::rgb(0x5AB3D8), Color::rgb(0x5EDCF9), Color::rgb(0x60B0DE),
     Color::rgb(0x678DBE), Color::rgb(0x757D97)},
    {Color::rgb(0x5C9AB2), Color::rgb(0x4ACFD7), Color::rgb(0x81D4A4), Color::rgb(0xFBD82F), Color::rgb(0xD97E93),
     Color::rgb(0xBF5EB2), Color::rgb(0x85729A)}};

// The colours after they have moved on by a part of a round.
std::vector<Color> moved(const std::vector<Color>& colors, double way) {
  // With 5 colours and way 0.5 this is 2.5 steps: 2 whole ones and a rest of 0.5, so the first
  // colour out lies halfway between colours 2 and 3, counted from 0.
  const double steps = way * double(colors.size());
  const auto whole = std::size_t(steps);
  const double rest = steps - double(whole);
  std::vector<Color> out;
  for (std::size_t i = 0; i < colors.size(); ++i) {
    // The remainder wraps the row into a ring: of 5 colours after 2 steps, the last place takes
    // colours 1 and 2. At way 1 the whole steps come to 5 and wrap to 0, so a round ends on the
    // colours it began with.
    const Color a = colors[(i + whole) % colors.size()], b = colors[(i + whole + 1) % colors.size()];
    // Fractions are cut off: from 140 to 179 at half way gives 159.5, which becomes 159.
    const auto mix = [rest](int from, int to) { return int(from + (to - from) * rest); };
    out.emplace_back(mix(a.red(), b.red()), mix(a.green(), b.green()), mix(a.blue(), b.blue()));
  }
  return out;
}

}  // namespace

ProfileNewHeaderView::ProfileNewHeaderView(HostView& parent, HostView& ground, NimbusContext& nimbus, Actions actions)
    : m_nimbus(nimbus),
      m_actions(std::move(actions)),
      m_tip(nimbus.page(), parent),
      m_choices(std::make_shared<RoleChoices>()) {
  // Picture and mask go into `ground` and the words into `parent`. The picture is added before the
  // mask, which has to lie over it.
  m_picture = ground.add<HostImageView>().fill();
  // The words stand where the photo has faded, and the bar's icons where it is pale.
  m_mask = ground.add<HostView>().fill().background(Gradient{
      {Paper.withAlpha(0.55), Paper.withAlpha(0.15), Paper.withAlpha(0.8), Paper, Paper}, Gradient::TopToBottom});
  m_view = parent.add<HostLinearLayout>().width(Dim::match()).padding({0, 8, 0, 0});
  m_view->contentGravity({Align::Center, Align::Start});
  addPerson(*m_view);
  addWords(*m_view);
  HostLinearLayout& tiles = m_view->add<HostLinearLayout>().across().gap(10).marginTop(10);
  // Three tiles, matching the three captions and units that updateAccompanyTime picks by the same
  // index.
  for (int i = 0; i < 3; ++i) m_tiles.emplace_back(tiles);
  m_view->add<HostImageView>().image("nimbus_ripple").height(5).left(15).right(15).marginTop(14);

  auto& events = nimbus.host().events;
  events.on(Noti::RefreshProfilePhoto, m_life, [this](const Value& message) { photoMade(payloadOf(message)); });
}

void ProfileNewHeaderView::addPerson(HostView& column) {
  HostView& place = column.add<HostView>().size(70, 70);
  m_avatar = place.add<HostImageView>().fill().corner(35).background(Line).onTap([this] { avatarTapped(); });
  m_badge =
      place.add<HostImageView>().image("nimbus_avatar_badge").size(24, 24).right(0).bottom(0).gone().onTap([this] {
        makeAvatar();
      });
  HostLinearLayout& row = column.add<HostLinearLayout>().across().height(28).marginTop(6).maxWidth(300);
  m_name = addText(row, "", 20, Ink, Weight::Semibold).centerY();
  m_edit = row.add<HostImageView>()
               .image("nimbus_edit")
               .size(18, 18)
               .marginLeft(5)
               .centerY()
               .priority(1)
               .gone()
               .onTap(m_actions.rename);
  m_switch = addText(row, "切换", 11, Brand).align(Align::Center).size(38, 20).corner(10).border(0.5, Brand);
  m_switch->marginLeft(6).centerY().priority(1).gone().onTap([this] { showRoleSheet(m_nimbus, m_model, m_choices); });
}

void ProfileNewHeaderView::addWords(HostView& column) {
  // Captures the head and not the icon, because m_explain is assigned only a few lines below; it
  // is read when the tap comes.
  const auto explain = [this] { m_tip.show(*m_explain); };
  HostLinearLayout& glow = column.add<HostLinearLayout>().across().height(23).marginTop(2).onTap(explain);
  m_glow = addText(glow, "", 16, Quiet).centerY();
  m_explain = glow.add<HostImageView>().image("nimbus_explain").size(17, 17).marginLeft(4).centerY();

  m_tag = column.add<HostLinearLayout>().across().height(26).marginTop(10).marginBottom(4).padding({10, 0, 6, 0});
  m_tag->corner(13).background(Color::pair(white(0.7), white(0.1))).border(0.5, Line).gone().onTap(m_actions.tags);
  m_tag->add<HostImageView>().image("nimbus_tag").size(14, 14).marginRight(4).centerY();
  m_tagText = addText(*m_tag, "", 12, Soft).centerY();
  m_tag->add<HostImageView>().image("arrow_right_gray").size(12, 12).marginLeft(2).centerY();
  m_floated = addText(column, "", 13, Quiet).height(20).marginTop(2);
}

// Goes by the ids, while fillData takes the rename and switch buttons from the profile's own
// `oneself` flag.
bool ProfileNewHeaderView::isUser() const { return sameId(m_model["userId"], m_nimbus.user().id()); }
bool ProfileNewHeaderView::showsCounts() const {
  // Only a number 1 counts; a missing value keeps the times in the tiles.
  return m_model["showInteract"].isNumber() && m_model["showInteract"].num() == 1;
}

void ProfileNewHeaderView::fillData(Record profile) {
  // Everything below reads m_model, so it is replaced first. Anything but a map becomes an empty
  // one, and the fields are then simply absent.
  m_model = profile.isMap() ? profile : Value::map();
  const bool own = m_model["oneself"].flag();
  m_avatar->image(pictureOf(m_nimbus, m_model["photo"].text()));
  updateName();
  // This line introduces the time in the tiles, so it goes when they show counts.
  m_floated->gone(showsCounts()).text(std::string(genderWord(m_model, "你")) + "在小云穹漂浮了");
  updateStar();
  // Where the host offers no pickBackground, picture and tag are never filled, and the tag stays
  // hidden as it was built.
  if (m_nimbus.host().nimbus.pickBackground) {
    updateProfileBG();
    updateProfileTag();
  }
  // Compared with false itself, so that a profile which says nothing about changePhoto does not
  // bring out the badge.
  if (m_model["changePhoto"] == Value(false) && isUser()) m_badge->gone(false);
  m_edit->gone(!own);
  // With fewer than two roles there is nothing to switch to.
  m_switch->gone(!own || m_model["userRoles"].size() < 2);
}

void ProfileNewHeaderView::updateName() { m_name->text(nameOf(m_model)); }

void ProfileNewHeaderView::updateStar() {
  const std::string text = glowText(m_model["lightCount"]);
  m_glow->text(text);
  // The exchange stores the new text and returns the old one, so the colours run only when the
  // value has changed; filling in the same profile again leaves them still.
  if (std::exchange(m_shownGlow, text) != text) shimmer();
}

void ProfileNewHeaderView::shimmer() {
  // Levels count from 1 and the table from 0: level 3 takes the last row. A further level needs a
  // row of its own, or this reads past the end.
  const std::vector<Color>& colors = Shimmers[glowLevel(m_model) - 1];
  // The still colours are set at once and the animation then moves them. Its callback holds
  // `colors` by reference, which works because the table lives as long as the program.
  m_glow->gradientText(colors);
  m_nimbus.page()
      .animate(*m_glow)
      .seconds(m_nimbus.host().system.isIos() ? 1 : 1.5)
      .times(2)
      .curve(Curve::Linear)
      .onProgress(m_life, [this, &colors](double way) { m_glow->gradientText(moved(colors, way)); })
      .start();
}

// A photo that nobody has lit yet is blurred before it comes.
void ProfileNewHeaderView::updateProfileBG() {
  const std::string address = m_model["picture"]["url"].text();
  m_mask->gone(address.empty());
  // Comes before the early return, so that a blurred photo still waiting from an earlier fill
  // cannot turn up after its address has been replaced or taken away.
  m_blurred.restart();
  if (address.empty()) return;
  const bool isLit = m_model["picture"]["showClarity"].flag();
  // The blur is set before the picture in both cases. A lit photo then comes at once, while an
  // unlit one waits a further 0.1 seconds.
  m_picture->blur(isLit ? 0 : Blur);
  if (isLit) return void(m_picture->image(address));
  m_nimbus.page().after(SetBlurredAfter, m_blurred, [this, address] { m_picture->image(address); });
}

void ProfileNewHeaderView::updateProfileTag() {
  const Value tag = m_model["tag"];
  // Hidden without a tag, and also when the tiles show counts.
  m_tag->gone(!tag || showsCounts());
  m_tagText->text(tagText(tag));
}

void ProfileNewHeaderView::updateAccompanyTime(std::int64_t seconds) {
  constexpr std::pair<std::string_view, std::string_view> Counts[] = {
      {"commentCount", "参与讨论"}, {"likeCount", "发出赞"}, {"postCount", "电波数"}};
  constexpr std::string_view Units[] = {"小时", "分钟", "秒"};
  // Hours are not capped at a day: 3725 seconds give 1, 2 and 5, and 90000 give 25, 0 and 0.
  const std::int64_t time[] = {seconds / 3600, seconds / 60 % 60, seconds % 60};
  bool hasAll = true;
  // The counts are shown together or not at all: if one of the three is missing, every tile shows
  // the text for 0.
  for (const auto& [key, caption] : Counts) hasAll &= m_model.has(key);
  for (std::size_t i = 0; i < m_tiles.size(); ++i) {
    const auto& [key, caption] = Counts[i];
    if (showsCounts()) {
      m_tiles[i].show(countText(hasAll ? m_model[key].num() : 0), caption);
    } else {
      m_tiles[i].show(std::to_string(time[i]), Units[i]);
    }
  }
}

// ---- News

void ProfileNewHeaderView::photoMade(const Value& news) {
  const std::string photo = news["photo"].text();
  // News without a usable photo changes nothing, nor does any news while somebody else's profile
  // is shown.
  if (!isPhoto(photo) || !isUser()) return;
  m_avatar->image(pictureOf(m_nimbus, photo));
  m_badge->gone();
  // Without this the next tap on the avatar would still find the old changePhoto and not show the
  // new picture's token.
  m_model.set("photo", photo).set("changePhoto", true).set("photoId", news["nft"]);
}

// ---- The picture

void ProfileNewHeaderView::makeAvatar() {
  const VelaWidgets& app = m_nimbus.app();
  app.openGoto(app.gotoNativeString("goto_nimbus_profilePhoto"));
  recordClick(m_nimbus.host(), {.requireId = "14170", .page = ProfilePageName, .action = "window.change"});
}

void ProfileNewHeaderView::avatarTapped() {
  // A visible badge makes the whole avatar a way to create a picture. With changePhoto false the
  // method then ends at the next check, so the token does not open as well.
  if (!m_badge->isGone()) makeAvatar();
  if (!m_model["changePhoto"].flag()) return;
  showAvatarToken(m_nimbus, m_model["photo"].text(), m_model["photoId"].text());
  recordExposure(m_nimbus.host(), {.requireId = "14184",
                                   .page = ProfilePageName,
                                   .action = "window.profile",
                                   .args = Value::map({{"is_owner", isUser() ? "1" : "0"}})});
}

}  // namespace kx::nimbus
