#pragma once
#include <deque>
#include <functional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/feed/Replies.h"
#include "local_service/feed/SmallTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

// The words of who hosts a radio show: what he says by himself, his letters and his songs, and what he answers.
class RadioHost {
 public:
  using OwnFacts = std::function<std::string(std::string_view asked)>;  // what he tells of himself; empty: nothing
  // The show's file may have some answers and facts of its own.
  RadioHost(const Value& file, const Value& answers, const Value& facts, OwnFacts ownFacts, std::minstd_rand& chance);

  // One pace later. What he says to a song that somebody has wished for, as it begins; else empty.
  std::string goOn();
  std::string next(bool isHeard);  // letters are read to those who hear him, and between two of them he says more
  std::string promisedLetter();    // empty: nobody has asked for one
  bool hasJustRead();              // a letter, and nobody has said anything since
  void hearOther() { m_hasRead = false; }
  std::string answerTo(std::string_view said, std::string_view meaning, const Value& himself);

  bool playsSongs() const { return !m_songs.empty(); }
  void playNext(const std::string& song) { m_wishes.push_front(song); }
  void tellOfVote(std::string_view text);  // when he is asked

 private:
  std::string nextLetter();
  std::string answerToWish(std::string_view said, std::string_view meaning);  // empty when it is none
  std::string wishFor(const std::string& song);                               // gives what he says to it
  std::string letterFrom(std::string_view said, std::string_view meaning);    // empty when it isn't one

  SmallTalk m_says;
  Replies m_answers;
  const Value m_songs;  // one after another
  const OwnFacts m_ownFacts;
  Record m_facts;                      // answers to plain questions about his show, by words in them
  std::deque<std::string> m_wishes;    // for songs
  std::vector<std::string> m_letters;  // that are still to be read
  std::string m_song;                  // that plays
  int m_paces = 0, m_turns = 0;
  bool m_readsNext = false;  // a letter: somebody has asked for one
  bool m_hasRead = false;
  int m_waitsForSong = 0;    // for its name, until which pace
  int m_waitsForLetter = 0;  // that he has offered to read
};

}  // namespace kx::service
