#pragma once
#include <memory>
#include <optional>
#include <string>

#include "game_hall/core/HallContext.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostImageView.h"

namespace kx {
class HostHttpClient;
class PopoverContainerView;
struct ApiReply;
}  // namespace kx

namespace kx::hall {

// The sheet in which a new room gets its cover and its name. The server says first whether the user may open one.
class KXWolfGameCreateRoomView {
 public:
  KXWolfGameCreateRoomView(HallContext& hall, PopoverContainerView& sheet, const NewRoom& room);
  ~KXWolfGameCreateRoomView();

 private:
  void build(HostView& panel);
  void rise(double to);  // above the keyboard
  void pickCover();
  void upload(const std::string& file);
  void getCertificationStatus();
  void realCreate();
  void refused(const ApiReply& reply);

  HallContext& m_hall;
  PopoverContainerView& m_sheet;
  const NewRoom m_room;
  std::string m_cover;  // as the server knows it
  bool m_coverFailed = false;
  double m_risen = 0;
  std::unique_ptr<HostHttpClient> m_uploads;
  Ref<HostImageView> m_picture;
  Ref<HostEditText> m_name;
  Lifetime m_life, m_pick;
};

}  // namespace kx::hall
