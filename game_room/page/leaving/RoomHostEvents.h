#pragma once
#include <string_view>

#include "platform/services/HostEventChannel.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class KXWolfRoomSoundManager;
class RoomActions;
class RoomContext;
class RoomEntrances;
class RoomFeatures;
class RoomMedia;
struct PageState;
struct RoomComponents;

// What the room page hears from other pages, web pages and the phone, and from its own components.
class RoomHostEvents {
 public:
  // What it works with.
  struct Uses {
    RoomActions& page;
    RoomContext& room;
    PageState& state;
    const std::unique_ptr<RoomComponents>& components;
    KXWolfRoomSoundManager& sound;
    RoomMedia& media;
    RoomFeatures& features;
    RoomEntrances& entrances;
  };
  explicit RoomHostEvents(const Uses& uses) : m_uses(uses) {}

  void addEventListener();     // once, when the page has been built
  void endOlderRoom();         // and this one ends when a newer one opens
  void listenToVolume();       // from a second after the join on: a change of the volume ends a muted visit
  void removeEventListener();  // afterwards the page and its components hear nothing any more

 private:
  struct Row;
  static const Row rows[];

  RoomContext& room() const;
  void trace(std::string_view what) const;
  void answer(std::string_view event, const Value& payload, unsigned to = ScriptSide) const;
  void close(int quitType, int reason);
  void listenToComponents();
  void giveWay(const Value& next);
  void removePage(int way);
  void openGiftPanel(const Value& receiver);

  const Uses m_uses;
  bool m_hearsItself = false;  // its own word to the older room is still to come
  Lifetime m_life;
};

}  // namespace kx::room
