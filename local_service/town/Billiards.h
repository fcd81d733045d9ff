#pragma once
#include <functional>
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

// Who has won how often at billiards, and the person's own games. "data/billiards.json" says how it begins; what is
// played comes on top for as long as the service runs.
class Billiards {
 public:
  Billiards(const Value& data, const Value& people, std::string person, std::function<double()> localTime);

  // A game of two has ended. Gives how phones show it: both with their scores, and with a new level where one has
  // changed.
  Value played(const Value& winner, const Value& loser, bool hasEscaped);

  // How phones tell the person what he was in the last season and is in this one; nothing when he knows it already.
  Value seasons();
  std::function<void(const Value& gifts)> onReward;  // gifts for the last season: how many of each, by id

  // ---- Pages of lists, as phones read them
  enum class Period : unsigned char { Day, Week };
  Value ranks(Period period, int index, int count) const;
  Value records(int index, int count) const;

 private:
  enum Outcome : int { Won = 1, Lost, Escaped };
  Record scoreOf(const std::string& user);
  Value levelOf(const Value& score) const;
  Value scored(const Value& player, Outcome outcome);
  void remember(const std::string& other, Outcome outcome, double ago = 0);  // `ago` are minutes
  void countBefore(double ago);

  const std::string m_person;
  const std::function<double()> m_localTime;  // in seconds
  const Value m_people, m_levels;
  Record m_scores;                   // by id: "day" and "week" count victories, "points" make the level
  Record m_records = Value::list();  // the newest first
  Value m_lastSeason;                // the person's score; absent when he has heard of it
};

}  // namespace kx::service
