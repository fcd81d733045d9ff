#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "game_room/modes/SeatPool.h"
#include "game_room/modes/SeatStage.h"

namespace kx::room {

// Seats of one kind, in the order of the pool. One that the pool does not have is drawn as free.
template <class Seat, class Guest = KXWolfRoomUserModel>
class SeatBoard : public SeatStage {
 public:
  explicit SeatBoard(const SeatPool<Guest>& pool) : m_pool(pool) {}

  template <class Kind = Seat, class... Args>
  void add(Args&&... args) {
    m_seats.push_back(std::make_unique<Kind>(std::forward<Args>(args)...));
  }
  Seat& at(int place) const { return *m_seats[std::size_t(place - 1)]; }
  const std::vector<std::unique_ptr<Seat>>& seats() const { return m_seats; }

  std::vector<KXModeCommonBaseHead*> heads() override {
    std::vector<KXModeCommonBaseHead*> all;
    for (const auto& seat : m_seats) all.push_back(seat.get());
    return all;
  }
  void updateUI() override {
    for (std::size_t i = 0; i < m_seats.size(); ++i) {
      m_seats[i]->updateUI(i < m_pool.seats.size() ? *m_pool.seats[i] : m_nobody);
    }
  }

 protected:
  std::vector<std::unique_ptr<Seat>> m_seats;

 private:
  const SeatPool<Guest>& m_pool;
  const Guest m_nobody;
};

}  // namespace kx::room
