/*
 * Leads a werewolf game from the deal through nights and days until one side has won. enter()
 * begins each stage: it builds m_message, pushes it, sets a timer for the continuation in m_next
 * and lets the players without a phone act. What the person does arrives in heard(), is checked by
 * mayDo() against the current stage and message, and is noted in m_table, m_night or m_sheriff for
 * the continuation to use. Deaths pass through goOn(), which ends the game once there is a winner.
 * Seats count from 1, and 0 means nobody or no choice.
 */
#include "local_service/games/werewolf/WerewolfGame.h"

#include <algorithm>
#include <utility>

#include "local_service/core/fill.h"
#include "local_service/core/lists.h"
#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"

namespace kx::service {
namespace {

enum Push : int {
  StageChanged = 10000,
  Acted = 10002,
  WolvesAgreed = 10004,
  VoteCounted = 10006,
  Log = 10008,
  SheriffElected = 10010,
  RoleGrabbed = 10012,
  Prolonged = 10014,
  PlayersLeft = 11002,
  SpeakersChanged = 11003,
  FirstKillVoid = 11004
};
enum Operate : int { Roars = 3, IsSilent = 4, Explode = 5, Withdraw = 6, PassBadge = 7, Stand = 8 };

constexpr double SkillSeconds = 20, SpeechSeconds = 12, OwnSpeechSeconds = 100, VoteSeconds = 15, ThinkingSeconds = 1.5;
constexpr int WithSheriff = 12;
constexpr std::string_view DelayCards = "delay_cards";

}  // namespace

WerewolfGame::WerewolfGame(Place place, const Value& roles, const Value& speeches)
    : SeatedGame(place), m_speeches(speeches), m_own(place.own), m_roles(roles, place.own), m_talk(m_table, speeches) {
  // Deals, candidacies and some choices draw from this one generator, so their sequence depends on
  // the draw.
  m_table.random.seed(unsigned(place.draw));
}

std::shared_ptr<Game> beginWerewolf(const GamePlace& place) {
  // Roles set for the room go before those of the rules. Without either there is no game.
  const Value own = place.room.rules()["roles"], roles = own ? own : place.rules["roles"];
  return roles ? std::make_shared<WerewolfGame>(place, roles, place.data["werewolf_speeches"]) : nullptr;
}

// All sleep at night, and the wolves have other things to do.
bool WerewolfGame::isQuiet(std::string_view user) const {
  const auto isDead = [user](const Player& player) { return player.user == user && !player.alive(); };
  return isRunning() && (m_inNight || std::ranges::any_of(m_table.players, isDead));
}

// Whoever is dead may go.
void WerewolfGame::leaves(std::string_view user) {
  // Only the first departure of a living person counts. finish() looks at m_hasEscaped, so that
  // the same game isn't recorded once more as won or lost.
  const bool escapes = isRunning() && user == m_person && me() && me()->alive() && !m_hasEscaped;
  if (!escapes) return;
  m_hasEscaped = true;
  record("escape");
}

void WerewolfGame::record(const char* outcome) {
  Record record = m_own.part("profile", Value::map()).part("record", Value::map());
  record.set("mode", m_room.info()["model_type"]);
  for (const char* const count : {"total", outcome}) record.set(count, record[count].whole() + 1);
}

// ---- Before the game

void WerewolfGame::tableReady() {
  if (m_room.host().empty()) {
    lead();
  } else {
    leadNoMore();
  }
  // Where the person leads, whether as host or for the time being, the table waits for her.
  // Otherwise each call tries to start, and start() refuses until enough are ready.
  const bool personLeads = m_room.host() == m_person || m_room.seats().find(m_person)["isTempHost"].num() == 1;
  if (!personLeads) return void(start());
  constexpr int Often = 60;  // seconds
  // The remainder is 30 on calls 30, 90, 150 and so on, so the reminder is repeated.
  if (++m_waited % Often == Often / 2) sayLater(otherPlayer(), m_speeches["begin"], 0, m_stage);
}

bool WerewolfGame::start() {
  if (isRunning() || !areReady(m_roles.players())) return false;
  const Value seated = m_room.info()["game_info"];
  // One entry for each seat, with seat 1 at index 0. The deal below is indexed the same way.
  m_table.players.assign(std::size_t(m_roles.players()), {});
  m_table.mySeat = m_table.day = m_table.lastVote = m_sheriff = 0;
  int spared = 0;
  double most = 0;
  const std::vector<int> dealt = m_roles.deal(m_table.random);
  for (const Value& record : seated.items()) {
    const int seat = int(record["position"].whole());
    at(seat) = {record["kanuid"].text(), dealt[std::size_t(seat - 1)]};
    if (sameId(record["kanuid"], m_person)) m_table.mySeat = seat;
    const double given = m_room.rules()["given"][record["kanuid"].text()].num();
    // The highest number given spares its seat on the first night. Of equals the first record
    // stays, as 8 isn't more than 8, and without gifts spared remains 0.
    if (given > most) most = given, spared = seat;
  }
  m_waited = 0;
  m_hasEscaped = false;
  m_night.beginGame(spared);
  m_talk.beginGame();
  ++m_games;
  m_report = {};
  const Value immune = Value::map({{"voidFirstDavoRureId", spared}});
  m_room.push(immune.copy().set("eventid", FirstKillVoid));
  enter(StartGame, 3, immune, [this] { offerRoles(); });
  return true;
}

void WerewolfGame::offerRoles() {
  // The offer lasts 10 seconds. The roles are shown in the following stage, since enter() sends
  // selfRole as 0 before GetRole.
  enter(RobRole, 10, Value::map({{"selfRole", 0}, {"robbedRole", 0}, {"robRoles", m_roles.offer(m_table)}}), [this] {
    enter(GetRole, 5, Value::map({{"robbedRole", m_roles.taken()}}), [this] { night(); });
  });
}

bool WerewolfGame::takeRole(int role) {
  if (m_phase != RobRole || !m_roles.take(role, m_table)) return false;
  m_message.set("robbedRole", role);  // whoever comes back is offered no other
  m_room.push(Value::map({{"eventid", RoleGrabbed}, {"ec", 200}, {"kanuid", m_person}, {"role", role}}));
  return true;
}

// ---- Stages

void WerewolfGame::enter(Phase phase, double seconds, const Value& more, Then then) {
  // The message still says GameOver, but m_phase is already 0, so that checks on it see no running
  // stage.
  m_phase = phase == GameOver ? 0 : phase;
  // Choices last for one stage. A continuation has to read them before it enters the next one.
  m_table.chosen.clear();
  m_order = 0;
  m_next = std::move(then);
  m_phaseEnd = m_loop.now() + seconds;
  // The message is kept after the push: stageData() builds on it for whoever comes back, and
  // mayDo() and potionFor() look up in it what was offered. Changes made to it during the stage
  // therefore take effect.
  m_message =
      Value::map({{"eventid", StageChanged},
                  {"msgId", ++m_messages},
                  {"phaseType", int(phase)},
                  {"phaseTime", seconds},
                  {"countDown", seconds},
                  {"day", m_table.day},
                  {"inNight", m_inNight ? 1 : 0},
                  {"selfRole", me() && m_phase >= GetRole ? me()->role : 0},
                  {"roleConfig", m_roles.counts()},
                  {"seatInfos", m_table.seats(phase == GameOver ? WerewolfTable::All : sight())},
                  {"sheriffSeatId", m_sheriff},
                  {"gameStartTime", m_games},
                  {"canReleaseSkill", 0},
                  {"canSpeakList", speakers(m_speaker, true)},
                  {"cannotSpeakList", speakers(m_speaker, false)},
                  {"phaseDelayInfo", Value::map({{"canPhaseDelay", m_speaker && m_speaker == m_table.mySeat ? 1 : 0},
                                                 {"cardNum", delayCards()},
                                                 {"price", DelayPrice}})}});
  // The stage's own entries replace the defaults above, such as a canReleaseSkill of 1 instead of
  // 0.
  m_message.merge(more.isMap() ? more : Value::map());
  m_room.push(m_message);
  // Drops everything the last stage had planned. The new timer and the others' actions have to
  // come after this line.
  m_stage.restart();
  if (phase == GameOver) return;
  // m_next is emptied before it is called, as the call may set the next one. While it is empty
  // mayDo() refuses every tap.
  m_loop.after(seconds, m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
  playForOthers(phase);
}

WerewolfTable::Sight WerewolfGame::sight() const {
  // Phases are compared by their order: before GetRole no roles are shown. The pack is shown
  // during Skill, and afterwards what the person's side may know.
  return m_phase < GetRole  ? WerewolfTable::NoRoles
         : m_phase == Skill ? WerewolfTable::OwnPack
                            : WerewolfTable::OwnSide;
}

// Between games everybody may; in the game the speaker alone, and wolves among themselves at night.
Value WerewolfGame::speakers(int speaker, bool allowed) const {
  Record list = Value::list();
  for (std::size_t i = 0; i < m_table.players.size(); ++i) {
    // Seat numbers are one above the index. The lists for true and false complement each other, so
    // each player is in exactly one of them.
    const bool may = !isRunning() || int(i) + 1 == speaker ||
                     (m_inNight && m_table.players[i].role == Wolf && m_table.players[i].alive());
    if (may == allowed) list.add(m_table.players[i].user);
  }
  return list;
}

Value WerewolfGame::stageData() const {
  if (!isRunning())
    return Value::map({{"phaseType", -1}, {"msgId", m_messages}, {"inNight", 0}, {"roleConfig", m_roles.counts()}});
  // day is 0 until the first night begins and 1 during it, so the immunity is reported up to the
  // first morning.
  const bool isFirstNightOver = m_table.day > 1 || (m_table.day == 1 && !m_inNight);
  // The stored message shows the stage as it began. Time left and seats have changed since and are
  // computed anew.
  return m_message.copy()
      .set("countDown", std::max(0, int(m_phaseEnd - m_loop.now())))
      .set("voidFirstDavoRureId", isFirstNightOver ? 0 : m_night.immune())
      .set("seatInfos", m_table.seats(sight()));
}

void WerewolfGame::night() {
  // Night and day number are set before enter(), which copies both into the message.
  m_inNight = true;
  ++m_table.day;
  m_night.begin();
  m_report.add(WerewolfReport::NightBegan, {m_table.day});
  enter(Night, 4, {}, [this] {
    Record stage = Value::map(
        {{"canReleaseSkill", me() && me()->alive() ? 1 : 0}, {"skillRoles", Value::list({Wolf, Seer, Savior})}});
    if (const Value targets = m_night.targets()) stage.set("targetSeatList", targets);
    enter(Skill, SkillSeconds, stage, [this] {
      // A tie is settled before the pack sleeps, because the choice may still change here and
      // killed() is read right after.
      settleTie();
      m_night.packSleeps();
      // The pack's victim is told only to a person who is a wolf.
      if (me() && me()->role == Wolf) m_room.push(Value::map({{"eventid", WolvesAgreed}, {"seat", m_night.killed()}}));
      if (m_table.seatOf(Witch)) return witchWakes();
      saintWakes();
    });
  });
}

void WerewolfGame::wake(Role role, double seconds, const Value& targets, Then then) {
  // Callers first make sure that somebody has the role. Without that, a person who only watches
  // would have mySeat 0 equal to an empty seatOf().
  enter(Skill, seconds,
        Value::map({{"canReleaseSkill", m_table.seatOf(role) == m_table.mySeat ? 1 : 0},
                    {"targetSeatList", targets},
                    {"skillRoles", Value::list({int(role)})}}),
        std::move(then));
}

void WerewolfGame::witchWakes() {
  wake(Witch, 12, m_night.potions(), [this] {
    m_night.witchSleeps();
    saintWakes();
  });
}

void WerewolfGame::saintWakes() {
  const int saint = m_table.seatOf(LoveSaint), killed = m_night.killed();
  // The saint isn't woken when nobody was attacked, or when the victim is the saint.
  if (!saint || !killed || killed == saint) return bearListens();
  wake(LoveSaint, 12, m_night.victims(), [this] {
    m_night.saintSleeps();
    bearListens();
  });
}

void WerewolfGame::bearListens() {
  const int bear = m_table.seatOf(Bear);
  if (!bear) return morning();
  enter(Skill, 4,
        Value::map({{"canReleaseSkill", 0}, {"targetSeatList", Value::list()}, {"skillRoles", Value::list({Bear})}}),
        [this] { morning(); });
  // Pushed after enter(), which sets m_order back, so that the bear's sign is the first action of
  // its own stage.
  m_room.push(Value::map({{"eventid", Acted},
                          {"ec", 200},
                          {"kanuid", at(bear).user},
                          {"order", ++m_order},
                          {"operate", int(m_night.bearRoars() ? Roars : IsSilent)},
                          {"operaterRole", int(Bear)}}));
}

void WerewolfGame::morning() {
  // Cleared before the next stage is entered, or the wolves would stay on the list of those who
  // may speak.
  m_inNight = false;
  const std::vector<int> dead = m_night.end();
  const auto found = std::ranges::find_if(dead, [this](int seat) { return at(seat).role == Hunter; });
  const int hunter = found == dead.end() ? 0 : *found;
  m_report.add(WerewolfReport::DayBegan, {m_table.day});
  enter(Day, 3, Value::map({{"canReleaseSkill", me() && me()->alive() ? 1 : 0}}), [this, dead, hunter] {
    enter(NoticeDead, 6, Value::map({{"dieSeatIds", listOf(dead)}}), [this, hunter] {
      // The day's steps are nested because each needs the one before: the dead are named, a winner
      // is looked for, the hunter shoots, the badge passes on, and then the table elects or talks.
      const auto day = [this] {
        passBadge([this] {
          if (m_table.day == 1 && m_roles.players() == WithSheriff) return elect();
          speeches(Speak, living(), [this] { vote(); });
        });
      };
      goOn([this, hunter, day] { hunterShoots(hunter, day); });
    });
  });
}

// ---- The day

void WerewolfGame::elect() {
  // The dead can't stand. The living are undecided until they choose or the time is over.
  for (Player& player : m_table.players) player.campaign = player.alive() ? Undecided : Stays;
  enter(ConfirmCampaign, 12, {}, [this] {
    for (const int seat : living()) {
      int& campaign = at(seat).campaign;
      const bool decides = seat != m_table.mySeat && isHere(at(seat).user);
      // One in three of the others stands. A person who hasn't answered doesn't stand, nor does
      // anybody who is away.
      if (campaign == Undecided) campaign = decides && m_table.random() % 3 == 0 ? Stands : Stays;
    }
    const std::vector<int> candidates = m_table.standing();
    // A single candidate is elected without speeches or a vote, and without one there is no
    // sheriff.
    if (candidates.size() < 2) return elected(candidates.empty() ? 0 : candidates.front());
    m_room.push(Value::map({{"eventid", SheriffElected},
                            {"campaignSeats", listOf(candidates)},
                            {"voteResult", Value::list()},
                            {"sheriffSeatId", 0}}));
    speeches(CampaignSpeak, candidates, [this] {
      // Candidates may withdraw during the speeches, so they are counted once more.
      const std::vector<int> left = m_table.standing();
      if (left.size() < 2) return elected(left.empty() ? 0 : left.front());
      enter(CampaignVote, VoteSeconds, Value::map({{"voteSelectedSeatId", -1}}),
            [this] { elected(m_table.counted()); });
    });
  });
}

void WerewolfGame::elected(int sheriff) {
  m_sheriff = sheriff;
  if (sheriff) m_report.add(WerewolfReport::SheriffElected, {sheriff});
  // m_phase is still the stage that led here, which tells whether there was a vote to show.
  // speeches() below would change it.
  m_room.push(Value::map({{"eventid", SheriffElected},
                          {"campaignSeats", Value::list()},
                          {"voteResult", m_phase == CampaignVote ? m_table.votes() : Value::list()},
                          {"sheriffSeatId", sheriff}}));
  for (Player& player : m_table.players) player.campaign = Stays;
  speeches(Speak, living(), [this] { vote(); });
}

// Whoever has left his seat, or doesn't stand any more, has no turn.
void WerewolfGame::speeches(Phase phase, std::vector<int> seats, Then then, bool isFirst) {
  const auto next = std::ranges::find_if(seats, [&](int seat) {
    return isHere(at(seat).user) && (phase != CampaignSpeak || at(seat).campaign == Stands);
  });
  if (next == seats.end()) {
    // Without this the next stage would still name the last speaker, and playForOthers() would let
    // him speak again.
    m_speaker = 0;
    return then();
  }
  m_speaker = *next;
  seats.erase(seats.begin(), next + 1);  // whoever comes back before his turn still has it
  // How many seats still follow. speak() takes from it whether this is an early speech.
  m_toSpeak = int(seats.size());
  const double seconds = m_speaker == m_table.mySeat ? OwnSpeechSeconds : SpeechSeconds;
  enter(phase, seconds, Value::map({{"speakSeatId", m_speaker}, {"speakStartSeatId", isFirst ? m_speaker : 0}}),
        [this, phase, seats, then] { speeches(phase, seats, then, false); });
}

int WerewolfGame::delayCards() const {
  constexpr int AtFirst = 2;
  // Two cards as long as no number is stored. The first one used stores 1.
  return int(m_own[DelayCards].whole(AtFirst));
}

// Once in each speech.
bool WerewolfGame::prolong(bool withCard) {
  constexpr double More = 30;
  Record delay = m_message.part("phaseDelayInfo");
  // canPhaseDelay is 1 only while the person speaks. It is set to 0 in the kept message below,
  // which refuses a second time in the same speech.
  if (!isRunning() || delay["canPhaseDelay"].whole() != 1 || (withCard && !delayCards())) return false;
  if (withCard) m_own.set(DelayCards, delayCards() - 1);
  delay.set("canPhaseDelay", 0);
  const int left = int(m_phaseEnd - m_loop.now() + More);
  m_phaseEnd += More;
  // The old timer has to go, or the speech would end at the old time. With 40 seconds left the new
  // one runs for 70 and calls the same continuation.
  m_stage.restart();
  m_loop.after(m_phaseEnd - m_loop.now(), m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
  m_room.push(Value::map({{"eventid", Prolonged},
                          {"ec", 200},
                          {"kanuid", m_person},
                          {"seatId", m_table.mySeat},
                          {"phaseTime", left},
                          {"countDown", left}}));
  return true;
}

void WerewolfGame::muteOthers(bool mute) {
  Record all = Value::list();
  for (const Player& player : m_table.players) all.add(player.user);
  m_room.push(Value::map({{"eventid", SpeakersChanged},
                          {"canSpeakList", mute ? speakers(m_speaker, true) : all},
                          {"cannotSpeakList", mute ? speakers(m_speaker, false) : Value::list()}}));
}

void WerewolfGame::vote() {
  enter(Note, VoteSeconds, Value::map({{"voteSelectedSeatId", -1}}), [this] {
    const int out = m_table.counted();
    m_talk.voted();
    m_table.lastVote = m_table.day;
    m_report.add(WerewolfReport::PutOut, {out});
    m_room.push(Value::map({{"eventid", VoteCounted}, {"voteResult", m_table.votes()}, {"voteKillId", out}}));
    // The result is shown for 4 seconds without a new stage. m_next is already empty then, so late
    // votes are refused, and the choices stay.
    m_loop.after(4, m_stage, [this, out] { putOut(out); });
  });
}

void WerewolfGame::putOut(int seat) {
  if (!seat) return night();
  // Set before the last words, so that the stage already shows the death. speeches() asks only
  // whether he is here, not whether he lives.
  at(seat).death = Player::ByVote;
  speeches(LastWords, {seat},
           [this, seat] { goOn([this, seat] { hunterShoots(seat, [this] { passBadge([this] { night(); }); }); }); });
}

void WerewolfGame::hunterShoots(int hunter, Then then) {
  // Callers may pass 0 or any seat that has just died. Unless it is the hunter's, the game simply
  // continues.
  if (!hunter || at(hunter).role != Hunter) return then();
  Record targets = Value::list();
  for (const int seat : hunter == m_table.mySeat ? living() : std::vector<int>())
    targets.add(Value::map({{"seatId", seat}}));
  enter(Skill, 12,
        Value::map({{"canReleaseSkill", hunter == m_table.mySeat ? 1 : 0},
                    {"targetSeatList", targets},
                    {"skillRoles", Value::list({Hunter})}}),
        [this, hunter, then] {
          // A person who hasn't chosen gives 0 here, which is no shot, and so does a hunter who is
          // away.
          const int shot = hunter == m_table.mySeat  ? m_table.chosen[hunter]
                           : isHere(at(hunter).user) ? m_talk.shotOf(hunter)
                                                     : 0;
          m_report.add(WerewolfReport::HunterShot, {shot});
          if (shot) at(shot).death = Player::ByHunter;
          // The person's own shot was announced when she tapped.
          if (shot && hunter != m_table.mySeat) acted(hunter, shot);
          // The shot may have decided the game, so the winner is looked for again.
          goOn(then);
        });
}

void WerewolfGame::passBadge(Then then) {
  if (!m_sheriff || at(m_sheriff).alive()) return then();
  enter(TransferBadge, 10, {}, [this, then] {
    // If the person has passed the badge, m_sheriff is by now 0 or somebody alive, and nothing is
    // left to do.
    if (m_sheriff && !at(m_sheriff).alive()) {  // else the person has chosen
      // A person who hasn't chosen in time leaves no sheriff behind.
      const int heir = m_sheriff == m_table.mySeat ? 0 : m_talk.heirOf(m_sheriff);
      // The exchange hands over the old sheriff as the one who acts, while m_sheriff already holds
      // the heir.
      acted(std::exchange(m_sheriff, heir), heir, PassBadge);
    }
    then();
  });
}

void WerewolfGame::goOn(Then then) {
  const int winner = m_table.winner();
  // Once somebody has won, the continuation is dropped and the game leads nowhere else.
  if (winner) return finish(winner);
  then();
}

void WerewolfGame::finish(int winner) {
  m_inNight = false;
  m_speaker = 0;
  // Somebody who only watches has no record, and an escape has been counted already.
  if (me() && !m_hasEscaped) record(me()->camp() == winner ? "win" : "lost");
  enter(GameOver, 0, Value::map({{"winnerGroup", winner}}), nullptr);
  m_room.push(m_report.end(m_table, winner).copy().set("eventid", Log));
  resetReady();
  // Those who left during the game still have a kept seat. They are collected before
  // freeKeptSeats() gives these seats away.
  Record left = Value::list();
  for (const Value& record : m_room.info()["game_info"].items()) {
    if (record["user_status"].num() == SeatKept) left.add(record["kanuid"]);
  }
  if (!left.empty()) m_room.push(Value::map({{"eventid", PlayersLeft}, {"leaveKanuId", left}}));
  m_room.freeKeptSeats();
  constexpr double Reading = 5;
  // One of the good men comments after 5 seconds. As this hangs on m_stage, a new game that begins
  // earlier drops it.
  const int speaker =
      m_table.pick([this](const Player& player) { return player.user != m_person && player.camp() == GoodMen; });
  if (speaker)
    sayLater(at(speaker).user, m_speeches[winner == Wolves ? "wolves_won" : "wolves_lost"], Reading, m_stage);
}

// ---- Players

void WerewolfGame::speak(Phase phase) {
  // Early means that at least half as many are still to speak as are alive: of 9 living, with 5 to
  // follow 10 >= 9 holds, with 4 to follow 8 >= 9 doesn't.
  const bool isEarly = 2 * m_toSpeak >= int(living().size());
  const char* const occasion = phase == LastWords       ? "last"
                               : phase == CampaignSpeak ? "badge"
                               : m_table.day == 1       ? "first"
                                                        : "later";
  const Value text = m_talk.speech(m_speaker, occasion, isEarly);
  m_voices.speak(at(m_speaker).user, SpeechSeconds - 3);
  m_room.say(m_room.find(at(m_speaker).user), Value::map({{"text", text}}));
}

int WerewolfGame::targetOf(int seat, Phase phase) {
  const auto fits = [&](const Player& other) {
    return other.alive() && (phase == Skill ? m_night.mayKill(m_table.seatOf(other)) : other.campaign == Stands);
  };
  if (phase == Note) return m_talk.voteOf(seat, m_sheriff);
  // The pack follows the person only as long as its choices give no result yet.
  if (const int wanted = packLeadersChoice(); phase == Skill && wanted && !m_table.counted()) return wanted;
  // At night the wolves look for agreement each time. In the election about half the votes do, and
  // the others are picked among all who fit.
  return phase == Skill || m_table.random() % 2 > 0 ? m_table.agree(fits) : m_table.pick(fits);
}

// Whom the person wants to kill, if he is a wolf.
int WerewolfGame::packLeadersChoice() const {
  // Gives 0 outside the Skill phase, for a person who is no wolf, and before she has chosen.
  const auto choice = m_table.chosen.find(m_table.mySeat);
  return m_phase == Skill && m_table.mySeat && at(m_table.mySeat).role == Wolf && choice != m_table.chosen.end()
             ? choice->second
             : 0;
}

// Nobody would die of it, so that one of the pack comes round to the person's choice.
void WerewolfGame::settleTie() {
  const int wanted = packLeadersChoice();
  if (!wanted || m_table.counted()) return;
  // Moving one vote is enough to break a tie: with 7 from the person and 3 from another wolf, the
  // other changes to 7 and seat 7 has both.
  const auto other = std::ranges::find_if(m_table.chosen, [wanted](const auto& each) { return each.second != wanted; });
  if (other == m_table.chosen.end()) return;
  other->second = wanted;
  acted(other->first, wanted);
}

// Those without a phone make up their minds one after another. Whoever has gone does nothing more.
void WerewolfGame::playForOthers(Phase phase) {
  if (m_speaker && m_speaker != m_table.mySeat) speak(phase);
  // Several stages share the Skill phase. Only the one whose first role is Wolf needs choices
  // here, as the continuations deal with the other roles.
  const bool wolvesChoose = phase == Skill && m_message["skillRoles"][0].whole() == Wolf;
  if (!wolvesChoose && phase != Note && phase != CampaignVote) return;
  // The first chooses after 2.7 seconds and the rest 0.7 apart, so that eleven are done after 9.7
  // of the 15 seconds of a vote.
  double when = 2;
  for (const int seat : living()) {
    const Player& player = at(seat);
    // Candidates have no vote in the election.
    const bool chooses = phase == Note || (phase == CampaignVote ? player.campaign != Stands : player.role == Wolf);
    if (seat == m_table.mySeat || !chooses) continue;
    m_loop.after(when += 0.7, m_stage, [this, seat, phase] {
      if (!isHere(at(seat).user)) return;
      const int target = targetOf(seat, phase);
      m_table.chosen[seat] = target;
      // Votes by day stay hidden until they are counted. At night a person who is a wolf sees what
      // her pack wants.
      if (phase != Skill || !me() || me()->role != Wolf) return;
      acted(seat, target);
    });
  }
}

void WerewolfGame::acted(int seat, int target, int operate, const Value& more) {
  const Player& player = at(seat);
  m_room.push(Value::map({{"eventid", Acted},
                          {"ec", 200},
                          {"kanuid", player.user},
                          {"order", ++m_order},
                          {"seatId", target},
                          {"operate", operate},
                          {"operaterSeatId", seat},
                          {"operaterRole", player.role}})
                  .merge(more));
}

// A tap may come when its stage is over.
bool WerewolfGame::mayDo(int operate, int seat) {
  // heard() has made sure that the person plays.
  const Player& mine = *me();
  const bool isPlain = !operate, chooses = mine.alive() && isPlain;
  // An empty m_next means that the stage is over though its phase still stands. The range is
  // checked before at() is used below.
  if (!m_next || seat < 0 || seat > int(m_table.players.size())) return false;
  switch (m_phase) {
    case Skill:
      // Seat 0 declines. Any other seat must be among the targets offered, as potionFor() answers
      // Lost for the rest.
      return isPlain && m_message["canReleaseSkill"].num() == 1 && m_message.has("targetSeatList") &&
             (!seat || potionFor(seat) != WerewolfNight::Lost);
    case Note: return chooses && (!seat || at(seat).alive());
    case CampaignVote: return chooses && mine.campaign == Stays && (!seat || at(seat).campaign == Stands);
    // Standing needs a seat together with Stand, declining needs neither, and either can be done
    // once.
    case ConfirmCampaign: return mine.campaign == Undecided && operate == (seat ? Stand : 0);
    case TransferBadge: return operate == PassBadge && m_sheriff == m_table.mySeat && (!seat || at(seat).alive());
    default: break;
  }
  // Reached only in phases without a case above, so a wolf can explode during speeches but not
  // during a vote.
  if (operate == Explode) return mine.alive() && mine.role == Wolf && (m_phase == Speak || m_phase == CampaignSpeak);
  if (operate == Withdraw) return m_phase == CampaignSpeak && mine.campaign == Stands;
  // A plain tap without a seat ends the person's own speech.
  return isPlain && !seat && m_speaker == m_table.mySeat;
}

void WerewolfGame::heard(const Value& command) {
  if (!isRunning() || !me()) return;
  const int seat = int(command["seatId"].whole());
  int operate = int(command["operate"].whole());
  // A witch's phone names a potion with every seat, also when she votes. What she was offered says which one it is.
  if (operate == WerewolfNight::Poison || operate == WerewolfNight::Rescue) operate = 0;
  if (!mayDo(operate, seat)) return;
  if (m_phase == Skill) return skillUsed(seat);
  if (operate == Explode) return explode();
  if (m_phase == ConfirmCampaign) me()->campaign = seat ? Stands : Stays;
  if (operate == Withdraw) me()->campaign = Withdrawn;
  if (operate == PassBadge) m_sheriff = seat;
  m_table.chosen[m_table.mySeat] = seat;
  // Whoever has voted isn't asked again when he comes back.
  if (m_message.has("voteSelectedSeatId")) m_message.set("voteSelectedSeatId", seat);
  acted(m_table.mySeat, seat, operate);
  // Handing on the badge or finishing a speech ends the stage at once. A vote leaves it running
  // for the others, and withdrawing doesn't end one's own speech.
  if (operate == PassBadge || (m_speaker == m_table.mySeat && !operate)) endStage();
}

void WerewolfGame::endStage() {
  // The old timer is dropped, or it would call m_next a second time when it is empty. The
  // continuation is posted, so it runs after the current command is done with.
  m_stage.restart();
  m_loop.post(m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
}

// The night comes at once. Nobody is elected any more, and a sheriff takes his badge with him.
void WerewolfGame::explode() {
  acted(m_table.mySeat, m_table.mySeat, Explode, Value::map({{"operateState", 1}}));
  m_report.add(WerewolfReport::WolfExploded, {m_table.mySeat, 1});
  me()->death = Player::ByExplosion;
  for (Player& player : m_table.players) player.campaign = Stays;
  if (m_sheriff == m_table.mySeat) m_sheriff = 0;
  m_speaker = 0;
  // Replaces the remaining speeches and the vote. The winner is looked for first, since the wolf's
  // death may end the game.
  m_next = [this] { goOn([this] { night(); }); };
  endStage();
}

int WerewolfGame::potionFor(int seat) const {
  for (const Value& target : m_message["targetSeatList"].items()) {
    if (target["seatId"].whole() == seat) return int(target["type"].whole());
  }
  return WerewolfNight::Lost;
}

void WerewolfGame::skillUsed(int seat) {
  Record more = Value::map();
  int operate = 0;
  switch (me()->role) {
    case Seer:
      m_night.check(seat);
      // The group tells the side of the seat checked. Declining adds nothing to the answer.
      if (seat) more.set("group", at(seat).camp());
      break;
    case Savior: m_night.guard(seat); break;
    case Witch:
      // A witch who declines uses no potion, but the step below still ends her choice.
      if (!seat) break;
      operate = potionFor(seat);
      m_night.give(WerewolfNight::Potion(operate), seat);
      break;
    // The choice waits in chosen until the stage is over. hunterShoots() reads it there for a
    // hunter, and settleTie() for a wolf.
    default: m_table.chosen[m_table.mySeat] = seat;
  }
  acted(m_table.mySeat, seat, operate, more);
  // Only wolves, who choose together, may change their minds. Others aren't asked again when they come back.
  if (me()->role != Wolf) return void(m_message.set("canReleaseSkill", 0));
  // Several taps set several timers, which does no harm, as settleTie() takes the choice as it
  // stands by then and returns when there is no tie.
  m_loop.after(ThinkingSeconds, m_stage, [this] { settleTie(); });
}

}  // namespace kx::service
