#pragma once
#include <functional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/core/Phrases.h"
#include "local_service/room/SeatedGame.h"

namespace kx::service {

// An undercover game as the server leads it: one player gets another word than the rest, all describe theirs, and the
// table votes. Whoever has no phone is played, and writes what he says into the chat too.
class UndercoverGame : public SeatedGame {
 public:
  // Each game takes the next pair of `words`. The rules have "defences" for two who have got the same number of votes,
  // and "verdicts" for the end, by who has won.
  UndercoverGame(Place place, const Value& words);

  bool start() override;
  void heard(const Value& command) override;
  bool isRunning() const override { return m_stage > Ready; }
  bool isQuiet(std::string_view user) const override;
  Record gameData() const;  // as the person may see it
  bool skip();              // the person's own turn to speak
  bool guess(const std::string& word, bool givesUp);

 protected:
  int others() const override { return 5; }
  void tableReady() override;
  void remind();

 private:
  enum Stage : int { Ready, Start, Speak, Voting, PKSpeak, PKVote, VotingResult, GuessWord, GameResult };
  enum Role : int { Civilian = 1, Undercover = 2 };
  struct Player {
    std::string user;
    int seat = 0;
    Role role = Civilian;
    bool isOut = false;
    int vote = 0;  // the seat that he has chosen
    const char* word() const { return role == Civilian ? "goodWord" : "badWord"; }
  };
  using Then = std::function<void()>;

  void enter(Stage stage, double seconds, Then then);
  void tell();
  void endStage(double wait = 0);

  void speeches(Stage stage, std::vector<int> seats, Then then);
  void describe(const Player& player);
  void round();
  void vote(Stage stage, std::vector<int> candidates);
  int talkedAbout();  // by those who vote now
  void choose(int voter, int seat);
  void count();
  void putOut(Player& player);
  void goOn();
  void finish(int winner, int guessStatus);

  Value seatInfos() const;
  Value readyInfos() const;
  Record described(const Player& player) const;  // with his picture
  Value words() const;
  std::vector<int> living() const;
  std::vector<int> votersOf(int seat) const;
  Player* at(int seat);
  Player* me();

  const Value m_words, m_rules;
  std::vector<Player> m_players;
  std::vector<int> m_candidates;  // of a vote
  double m_stageEnd = 0, m_stageSeconds = 0;
  Then m_next;
  int m_stage = Ready, m_round = 0, m_speaker = 0, m_winner = 0;
  int m_waited = 0;
  Record m_own;           // of the person
  int m_games, m_picks;   // they choose words and roles
  std::mt19937 m_chance;  // and this the votes
  Phrases m_clues;        // of this game
  Lifetime m_stageTime;
};

std::shared_ptr<Game> beginUndercover(const GamePlace& place);
std::span<const Operation> undercoverOperations();

}  // namespace kx::service
