#pragma once
#include <functional>
#include <random>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/room/SeatedGame.h"

namespace kx::service {

// A game that others host, as the service knows it: which of its games the room plays, who is in it, and its rounds.
// Whoever has no phone joins by sitting down. Nobody plays it really: the person ends a round, or it ends by itself.
class HostedGame : public SeatedGame {
 public:
  // The games that the room can choose from; without a first one somebody has to choose. The makers know people by
  // other numbers, which the mask makes.
  HostedGame(Place place, const Value& games, std::string_view first, int mask);

  Value game() const;                // the present one; absent: none
  Value list() const;                // as pickers show it
  bool choose(std::string_view id);  // false: it plays already, or there is no such game
  void wants(std::string_view part) override { choose(part); }

  // ---- The person
  int barredFor() const;  // so many seconds, after he has left a round
  bool join();            // false: there is no seat
  bool hasJoined() const;
  bool isPlaying() const;  // a round that has not ended
  bool hasPlayedWith(std::string_view user) const { return m_partners.contains(user); }
  void leave();
  void leaves(std::string_view user) override;  // the room
  void getReady(bool ready);
  void finishRound();  // whoever asks

  bool start() override;  // a round, with all who have joined
  bool isRunning() const override { return m_isRunning; }
  bool keepsSeats() const override { return false; }
  std::string captain() const;  // whoever may begin; empty: nobody is in it

  // ---- For the makers
  std::string makersId(std::string_view user) const;
  std::string userOf(const Value& makersId) const { return this->makersId(makersId.text()); }
  Value table() const;  // who is in the game, and how it stands

 protected:
  void tableReady() override;

  // ---- For games that the room hears more about
  virtual void changed() {}  // who is in it
  virtual void ranAway();    // the person, from a round
  virtual void begun() {}    // a round
  // Nobody plays any more. Gives who has won of the `players`, whose seats' records these are: one after the other.
  virtual Value ended(const Value& players);
  int anyOf(int count);  // as luck has it, from 0

 private:
  int others() const override { return 4; }
  std::vector<Record> nextPlayers();
  bool isIn(const Value& record) const;
  void endRoundAfter(double seconds);
  void setStatus(Record record, int status);
  void speakOf(const Value& winner, const Value& players);

  const Value m_games, m_words;  // these are said after a round with the person
  const int m_mask;
  std::string m_game;
  bool m_hasJoined = false;
  bool m_isRunning = false;
  int m_rounds = 0;
  std::mt19937 m_chance;
  double m_barredUntil = 0;
  Value m_result;                                 // of the last round
  std::set<std::string, std::less<>> m_partners;  // in all of the person's rounds
  Lifetime m_round;
};

std::shared_ptr<Game> beginHostedGame(const GamePlace& place);
std::span<const Operation> hostedGameOperations();

}  // namespace kx::service
