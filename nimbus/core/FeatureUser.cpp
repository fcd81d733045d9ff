#include "nimbus/core/FeatureUser.h"

#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/TextStore.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view BanUserKey = "banUserID";

}  // namespace

FeatureUser::FeatureUser(NimbusContext& nimbus) : m_nimbus(nimbus) { isRegistered = bool(info()["isRegistered"]); }

Value FeatureUser::info() const {
  const auto& info = m_nimbus.host().nimbus.userInfo;
  return info ? info() : Value();
}

std::string FeatureUser::id() const { return info()["userId"].text(); }

void FeatureUser::syncUserInfo(const Value& user) {
  m_current = user.copy();
  isRegistered = user["register"].num(1) != 0;
  tellApp(m_nimbus.host(), user);
}

void FeatureUser::tellApp(const Host& host, const Value& user) {
  Record record = Value::map({{"isHost", true},
                              {"userId", user["userId"]},
                              {"nickName", user["name"]},
                              {"userAvatar", user["photo"]},
                              {"sex", user["sex"]}});
  if (user.has("register")) record.set("isRegistered", user["register"].num(1) != 0);
  if (const auto& update = host.nimbus.updateUser) update(record, bool(record["isRegistered"]));
}

void FeatureUser::renamed(const Host& host, const Value& name) {
  const HostNimbusBridge& app = host.nimbus;
  const Value known = app.userInfo ? app.userInfo() : Value();
  if (known.isMap() && app.updateUser)
    app.updateUser(known.copy().set("isHost", true).set("nickName", name), known["isRegistered"].flag());
  host.events.post(Noti::RefreshProfileName, eventMessage(Value::map({{"name", name}})));
}

void FeatureUser::changed(std::string_view key, const Value& value) {
  if (m_current && value) m_current.set(key, value);
}

bool FeatureUser::getBanInfor() const {
  const auto& flag = m_nimbus.host().config.flag;
  return flag && flag(m_nimbus.host().preferences.get(BanUserKey, "") + "_ban");
}

bool FeatureUser::isRefused() const {
  const bool isBanned = getBanInfor();
  if (isBanned) m_nimbus.page().toast("你已违规，小云穹封禁中", 3, 2);
  return isBanned;
}

void FeatureUser::saveBanInfor(const Value& isBan, const UserId& userId) const {
  const auto& set = m_nimbus.host().config.setFlag;
  if (set && isBan.kind() == Value::Kind::Bool) set(std::string(userId) + "_ban", bool(isBan));
}

void FeatureUser::rememberBan(const Value& user) const {
  const std::string id = user["userId"].text();
  if (!id.empty()) m_nimbus.host().preferences.set(BanUserKey, id);
  saveBanInfor(user.has("ban") ? user["ban"] : Value(false), id);
}

}  // namespace kx::nimbus
