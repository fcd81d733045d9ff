#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

class HostImChannel;
struct HostMediaEngine;

// The app's own services for the game. Every operation may be missing: `if (host.wolf.vibrate) ...`.
struct HostWolfBridge {
  using Text = std::string_view;
  using Engine = std::shared_ptr<HostMediaEngine>;
  using Socket = std::shared_ptr<HostImChannel>;

  // ---- Texts that pages share with the app. They live as long as the app runs.
  std::function<std::optional<std::string>(Text key)> get;
  std::function<void(Text key, Text text)> set;

  // ---- Helpers
  std::function<std::string()> uniqueId;
  std::function<std::string(Text text, int characters)> cutText;

  // ---- Pages. A name is that of the page's script, with or without its ending.
  std::function<void(Text page)> enterBusiness;
  std::function<void(Text page)> exitBusiness;

  // ---- The device
  std::function<bool(bool ask)> mediaBusy;  // another business holds the microphone or the camera
  std::function<void(bool busy, bool floating)> setMediaBusy;
  std::function<void(bool seated)> setInSeat;
  std::function<void(bool on)> keepScreenOn;
  std::function<void(int kind)> vibrate;
  std::function<double()> homeBarHeight;
  std::function<void(bool on)> watchApp;  // posts "wolf_app_enter" and "wolf_app_exit"
  std::function<void(const Value& record)> mediaLog;

  // ---- The small window that keeps a room alive while other pages are open. It owns what it is given and, when
  // hidden, leaves the channel and closes the socket.
  std::function<void(Engine engine, const Value& room)> showFloat;
  std::function<void(Engine engine, Socket socket, const Value& room)> showFloatV2;
  std::function<void()> hideFloat;
  std::function<bool()> hasFloat;
  std::function<bool()> floatPermission;
  std::function<void(const Value& room)> showExitFloat;  // while the app is in the background
  std::function<void()> hideExitFloat;

  // ---- The clan's chat
  struct ClanChat {
    std::function<void(const Value& message)> send;
    std::function<void(Text key, const LifeSign& owner, std::function<void(const Value& event)>)> onMessage;
    std::function<void(Text key)> offMessage;
    std::function<void(int status)> setShown;
    std::function<void(const LifeSign& owner, std::function<void(int count)>)> onUnread;
    std::function<Value()> sources;
    std::function<int()> unread;
  } clan;
};

}  // namespace kx
