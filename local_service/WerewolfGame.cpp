/*
 * Runs a werewolf game for one person among players whose moves it makes up itself. Each stage is
 * opened by enter, which pushes the stage message, keeps the following step in m_next and sets the
 * timer that runs it. The steps chain night, skills, morning, speeches and vote until goOn finds a
 * winner and finish closes the game. The person's commands arrive in receive and are stored in
 * m_votes or in the night's fields for the next step to read. Since enter clears m_votes, a step
 * must count them before it opens another stage.
 */
#include "local_service/WerewolfGame.h"

#include <algorithm>
#include <utility>

#include "local_service/Room.h"
#include "local_service/Voices.h"

namespace kx::service {
namespace {

// Sent as eventid, which tells the receiver how to read the rest of a message.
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
// Most of these arrive as operate in the person's commands; Roars and IsSilent go out with the
// bear's message, and Poison and Rescue also mark the witch's targets.
enum Operate : int {
  Poison = 1,
  Rescue = 2,
  Roars = 3,
  IsSilent = 4,
  Explode = 5,
  Withdraw = 6,
  PassBadge = 7,
  Stand = 8
};
enum LogEntry : int {
  WolvesKilled = 1,
  BearRoared = 6,
  // Follows BearRoared and so has the value 7; an entry put between them would change the number
  // that is sent.
  BearWasSilent,
  DayBegan = 101,
  NightBegan = 102,
  Died = 103,
  PutOut = 104,
  Won = 200
};
// Sent both as the winner of a game and as the seer's finding about one seat.
enum Camp : int { Wolves = 1, GoodMen = 2 };

constexpr double SkillSeconds = 20, SpeechSeconds = 12, OwnSpeechSeconds = 40, VoteSeconds = 15;
// With exactly this many roles, the first day begins with the election of a sheriff.
constexpr int WithSheriff = 12;
constexpr std::string_view Lines[] = {"我是好人，先听听大家怎么说", "昨晚的情况有点奇怪，我怀疑前面发言的人",
                                      "我没什么信息，过了", "相信我，我这边视角很清楚"};

Value listOf(const std::vector<int>& seats) {
  Record list = Value::list();
  for (const int seat : seats) list.add(seat);
  return list;
}

}  // namespace

// The list of roles also fixes the size of the table: a game needs as many seated players as there
// are roles.
WerewolfGame::WerewolfGame(Place place, const Value& roles) : SeatedGame(std::move(place)), m_roles(roles) {
  m_room.onCommand = [this](const Value& command) { receive(command); };
}

// ---- Before the game

void WerewolfGame::tableReady() {
  m_room.host().empty() ? lead() : leadNoMore();
  // When the person leads, the game waits for an explicit start; otherwise it begins as soon as
  // start finds the table complete.
  const bool personLeads = m_room.host() == m_person || m_room.seats().find(m_person)["isTempHost"].num() == 1;
  if (!personLeads) start();
}

// Returns false and changes nothing while a game runs, while seats are missing or while somebody
// is not ready.
bool WerewolfGame::start() {
  const Value seated = m_room.info()["game_info"];
  const auto records = seated.items();
  const bool allReady =
      std::ranges::all_of(records, [](const Value& record) { return record["readyStatus"].num() == 1; });
  if (isRunning() || seated.size() < m_roles.size() || !allReady) return false;
  m_players.assign(std::size_t(m_roles.size()), {});
  m_mySeat = m_sheriff = m_day = m_killed = m_immune = 0;
  m_rescued = false;
  double most = 0;
  for (const Value& record : records) {
    // Positions count from 1 and must not exceed the number of roles, since they index m_players
    // after subtracting 1.
    const int seat = int(record["position"].whole());
    // The deal moves on by one role with each game. With 12 roles, seat 1 gets m_roles[0] when
    // m_games is 0 and m_roles[1] when it is 1; seat 12 then wraps round to m_roles[0].
    m_players[std::size_t(seat - 1)] = {record["kanuid"].text(),
                                        int(m_roles[(seat - 1 + m_games) % m_roles.size()].whole())};
    if (sameId(record["kanuid"], m_person)) m_mySeat = seat;
    // The comparison is strict: the first of several equal contributions wins, and if nobody has
    // contributed m_immune stays 0.
    if (record["contribute"].num() > most) most = record["contribute"].num(), m_immune = seat;
  }
  // Counted after the deal, which still needed the old number.
  ++m_games;
  m_log = Value::list();
  const Value immune = Value::map({{"voidFirstDavoRureId", m_immune}});
  m_room.push(immune.copy().set("eventid", FirstKillVoid));
  enter(StartGame, 3, immune, [this] { offerRoles(); });
  return true;
}

// Entries pile up during the game and go out together when finish pushes them.
void WerewolfGame::log(int type, const std::vector<int>& params) {
  m_log.add(Value::map({{"type", type}, {"params", listOf(params)}}));
}

// The wolf, and whoever can do the most of the others: there is room for four.
void WerewolfGame::offerRoles() {
  constexpr int Most = 4;
  Record offers = Value::list();
  // Skips a role that nobody holds. The index of an offer decides its terms: the first gets a
  // boardNum of 2, the second a cardNum of 1.
  const auto offer = [&](int role) {
    const int number = offers.size();
    if (number == Most || std::ranges::find(m_players, role, &Player::role) == m_players.end()) return;
    offers.add(Value::map(
        {{"role", role}, {"boardNum", number == 0 ? 2 : 0}, {"cardNum", number == 1 ? 1 : 0}, {"price", 30}}));
  };
  offer(Wolf);
  // Runs down from the highest role number and stops above Wolf, which has been offered already.
  for (int role = LoveSaint; role > Wolf; --role) offer(role);
  enter(RobRole, 10, Value::map({{"selfRole", 0}, {"robbedRole", 0}, {"robRoles", offers}}),
        [this] { enter(GetRole, 5, {}, [this] { night(); }); });
}

// Swaps the role with its holder, so the set of roles in the game stays the same. Asking for the
// role one already has changes nothing. Refused outside RobRole, without a seat, or when nobody
// holds the role.
bool WerewolfGame::takeRole(int role) {
  const auto holder = std::ranges::find(m_players, role, &Player::role);
  if (m_phase != RobRole || !me() || holder == m_players.end()) return false;
  std::swap(holder->role, me()->role);
  m_room.push(Value::map({{"eventid", RoleGrabbed}, {"ec", 200}, {"kanuid", m_person}, {"role", role}}));
  return true;
}

// ---- Stages

void WerewolfGame::enter(Phase phase, double seconds, const Value& more, Then then) {
  // GameOver is stored as 0, while the message below still names the real phase. This must come
  // before the message is built, because the roles shown in it depend on m_phase.
  m_phase = phase == GameOver ? 0 : phase;
  m_votes.clear();
  m_order = 0;
  m_next = std::move(then);
  m_phaseEnd = m_loop.now() + seconds;
  Record counts = Value::map(), config = Value::list();
  // Counts equal roles under their text as key; the next loop turns the key back into a number.
  for (const Value& role : m_roles.items()) counts.set(role.text(), counts[role.text()].whole() + 1);
  for (const auto& [role, count] : counts.entries())
    config.add(Value::map({{"role", Value(role).whole()}, {"num", count}}));
  m_message =
      Value::map({{"eventid", StageChanged},
                  {"msgId", ++m_messages},
                  {"phaseType", int(phase)},
                  {"phaseTime", seconds},
                  {"countDown", seconds},
                  {"day", m_day},
                  {"inNight", m_inNight ? 1 : 0},
                  {"selfRole", me() && m_phase >= GetRole ? me()->role : 0},
                  {"roleConfig", config},
                  {"seatInfos", seatInfos(phase == GameOver)},
                  {"sheriffSeatId", m_sheriff},
                  {"gameStartTime", m_games},
                  {"canReleaseSkill", 0},
                  {"canSpeakList", speakers(m_speaker, true)},
                  {"cannotSpeakList", speakers(m_speaker, false)},
                  {"phaseDelayInfo",
                   Value::map({{"canPhaseDelay", m_speaker && m_speaker == m_mySeat ? 1 : 0}, {"cardNum", 2}})}});
  // Merged last so that a stage can override the defaults, such as canReleaseSkill. A stage with
  // nothing to add passes an empty value, which is replaced by an empty map.
  m_message.merge(more.isMap() ? more : Value::map());
  m_room.push(m_message);
  // Drops what the previous stage still had waiting, so that its timer and late votes cannot act
  // in this one.
  m_stage.restart();
  if (phase == GameOver) return;
  // The step is moved out of m_next before it runs, because it usually calls enter, which
  // overwrites m_next while the step is still executing.
  m_loop.after(seconds, m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
  // Comes after the restart, or the moves it schedules would be dropped with the old ones; it also
  // reads the finished m_message.
  playForOthers(phase);
}

// A role that the person may not know is sent as 0. From GetRole on he sees his own, and a wolf
// also sees the other wolves; openly shows them all at the end.
Value WerewolfGame::seatInfos(bool openly) const {
  const int mine = m_mySeat ? m_players[std::size_t(m_mySeat - 1)].role : 0;
  Record list = Value::list();
  for (std::size_t i = 0; i < m_players.size(); ++i) {
    const Player& player = m_players[i];
    const bool isKnown =
        openly || (m_phase >= GetRole && (int(i) + 1 == m_mySeat || (mine == Wolf && player.role == Wolf)));
    list.add(Value::map({{"seatId", i + 1},
                         {"dieType", player.death},
                         {"role", isKnown ? player.role : 0},
                         {"campaignState", player.campaign}}));
  }
  return list;
}

// Between games everybody may; in the game the speaker alone, and wolves among themselves at night.
Value WerewolfGame::speakers(int speaker, bool allowed) const {
  // Called once for each value of allowed, the two results split the players into those who may
  // speak and those who may not, with nobody in both.
  Record list = Value::list();
  for (std::size_t i = 0; i < m_players.size(); ++i) {
    const bool may =
        !isRunning() || int(i) + 1 == speaker || (m_inNight && m_players[i].role == Wolf && m_players[i].alive());
    if (may == allowed) list.add(m_players[i].user);
  }
  return list;
}

// Gives the last stage message again with the seconds that are left now, so someone who asks in
// the middle of a stage gets the right countdown. Without a game phaseType is -1.
Value WerewolfGame::stageData() const {
  if (!isRunning()) return Value::map({{"phaseType", -1}, {"msgId", m_messages}, {"inNight", 0}});
  return m_message.copy().set("countDown", int(m_phaseEnd - m_loop.now()));
}

void WerewolfGame::night() {
  m_inNight = true;
  // The day is counted at nightfall, so a night and the morning after it share one number.
  ++m_day;
  m_killed = m_guarded = m_poisoned = 0;
  m_killedHow = ByWolves;
  log(NightBegan, {m_day});
  enter(Night, 4, {}, [this] {
    const Player* mine = me();
    const bool acts = mine && mine->alive() && (mine->role == Wolf || mine->role == Seer || mine->role == Savior);
    Record targets = Value::list();
    for (const int seat : living()) {
      // Wolves cannot aim at wolves, and the seer cannot examine himself. The savior has no such
      // limit and may guard his own seat.
      const bool isOwnCamp = mine && (mine->role == Wolf ? m_players[std::size_t(seat - 1)].role == Wolf
                                                         : mine->role == Seer && seat == m_mySeat);
      if (acts && !isOwnCamp && (mine->role != Wolf || mayDie(seat))) targets.add(Value::map({{"seatId", seat}}));
    }
    enter(Skill, SkillSeconds,
          Value::map({{"canReleaseSkill", acts ? 1 : 0},
                      {"targetSeatList", targets},
                      {"skillRoles", Value::list({Wolf, Seer, Savior})}}),
          [this] {
            // Read here, before the next enter clears the votes. A tie or no vote gives 0, and
            // then nobody is attacked.
            m_killed = counted();
            log(WolvesKilled, {m_killed});
            if (me() && me()->role == Wolf) m_room.push(Value::map({{"eventid", WolvesAgreed}, {"seat", m_killed}}));
            // seatOf finds the living alone, so the witch's stage is left out once she is dead.
            seatOf(Witch) ? witchWakes() : saintWakes();
          });
  });
}

void WerewolfGame::witchWakes() {
  // The stage runs its full time even if another player is the witch; the person then gets no
  // targets.
  const bool acts = seatOf(Witch) == m_mySeat;
  Record targets = Value::list();
  for (const int seat : acts ? living() : std::vector<int>()) {
    const bool isVictim = seat == m_killed;
    // The victim is offered for rescue and everybody else for poison. With seat 4 attacked, seat 4
    // has type 2 and the others type 1; once the rescue has been used, seat 4 is missing from the
    // list.
    if (!isVictim || !m_rescued) targets.add(Value::map({{"seatId", seat}, {"type", isVictim ? Rescue : Poison}}));
  }
  enter(Skill, 12,
        Value::map(
            {{"canReleaseSkill", acts ? 1 : 0}, {"targetSeatList", targets}, {"skillRoles", Value::list({Witch})}}),
        [this, acts] {
          const bool keepsPotion = acts || seatOf(LoveSaint);  // he comes first
          // A witch played by the game uses her rescue the first time she gets this far, and
          // exchange marks it as used whether or not there was a victim.
          if (!keepsPotion && !std::exchange(m_rescued, true)) m_killed = 0;
          saintWakes();
        });
}

// Whom he saves, he dies for. Without a phone he does so for those who have a skill.
void WerewolfGame::saintWakes() {
  const int saint = seatOf(LoveSaint);
  // Nothing to decide without a living saint or a victim, or when he is the victim himself.
  if (!saint || !m_killed || m_killed == saint) return bearListens();
  const bool acts = saint == m_mySeat;
  Record targets = Value::list();
  if (acts) targets.add(Value::map({{"seatId", m_killed}}));
  enter(Skill, 12,
        Value::map(
            {{"canReleaseSkill", acts ? 1 : 0}, {"targetSeatList", targets}, {"skillRoles", Value::list({LoveSaint})}}),
        [this, saint] {
          // If the person has not chosen, m_votes gives 0, which differs from any victim's seat
          // and so counts as a refusal.
          const bool saves =
              saint == m_mySeat ? m_votes[saint] == m_killed : m_players[std::size_t(m_killed - 1)].role != Villager;
          // The saint takes the victim's place. morning later compares this final seat with the
          // guarded one.
          if (saves) m_killed = saint, m_killedHow = BySaving;
          bearListens();
        });
}

void WerewolfGame::bearListens() {
  const int bear = seatOf(Bear), count = int(m_players.size());
  if (!bear) return morning();
  const auto isWolf = [this](int index) {
    return m_players[std::size_t(index)].alive() && m_players[std::size_t(index)].role == Wolf;
  };
  // Turns seat numbers into the indexes of the two neighbours round the table. With 12 seats and
  // the bear on seat 1, 1 % 12 is index 1, seat 2, and (1 + 12 - 2) % 12 is index 11, seat 12.
  // Tonight's deaths are not applied yet, so a wolf dying this night still makes it roar.
  const bool roars = isWolf(bear % count) || isWolf((bear + count - 2) % count);
  log(roars ? BearRoared : BearWasSilent, {});
  enter(Skill, 4,
        Value::map({{"canReleaseSkill", 0}, {"targetSeatList", Value::list()}, {"skillRoles", Value::list({Bear})}}),
        [this] { morning(); });
  // Pushed after enter, so that the stage is announced first and m_order has started again from 0.
  m_room.push(Value::map({{"eventid", Acted},
                          {"ec", 200},
                          {"kanuid", m_players[std::size_t(bear - 1)].user},
                          {"order", ++m_order},
                          {"operate", int(roars ? Roars : IsSilent)},
                          {"operaterRole", int(Bear)}}));
}

void WerewolfGame::morning() {
  m_inNight = false;
  std::vector<int> dead;
  // A guarded victim becomes 0 and is skipped. If the same seat was attacked and poisoned, the
  // second pass finds it dead, so it is listed once and keeps the first cause.
  for (const auto& [seat, death] :
       {std::pair(m_killed == m_guarded ? 0 : m_killed, m_killedHow), {m_poisoned, ByPoison}}) {
    if (!seat || !m_players[std::size_t(seat - 1)].alive()) continue;
    m_players[std::size_t(seat - 1)].death = death;
    dead.push_back(seat);
  }
  log(Died, dead);
  log(DayBegan, {m_day});
  enter(Day, 3, {}, [this, dead] {
    enter(NoticeDead, 6, Value::map({{"dieSeatIds", listOf(dead)}}), [this, dead] {
      const auto day = [this] {
        passBadge([this] {
          m_day == 1 && m_roles.size() == WithSheriff ? elect() : speeches(Speak, living(), [this] { vote(); });
        });
      };
      // The winner is looked for before the hunter shoots, and hunterShoots looks again after his
      // shot; the badge and the speeches follow if the game goes on.
      goOn([this, dead, day] { hunterShoots(dead.empty() ? 0 : dead.front(), day); });
    });
  });
}

// ---- The day

void WerewolfGame::elect() {
  // Here -1 means undecided. Commands may set 1 for standing or 2 for withdrawn while the stage
  // lasts.
  for (Player& player : m_players) player.campaign = -1;
  enter(ConfirmCampaign, 12, {}, [this] {
    for (std::size_t i = 0; i < m_players.size(); ++i) {
      Player& player = m_players[i];
      // Settles those still undecided: index % 4 == 1 makes seats 2, 6 and 10 stand if alive. A
      // person who said nothing gets 0 and does not stand.
      if (player.campaign < 0) player.campaign = int(i) + 1 != m_mySeat && player.alive() && i % 4 == 1 ? 1 : 0;
    }
    std::vector<int> candidates;
    for (const int seat : living()) {
      if (m_players[std::size_t(seat - 1)].campaign == 1) candidates.push_back(seat);
    }
    m_room.push(Value::map({{"eventid", SheriffElected},
                            {"campaignSeats", listOf(candidates)},
                            {"voteResult", Value::list()},
                            {"sheriffSeatId", 0}}));
    speeches(CampaignSpeak, candidates, [this] {
      enter(CampaignVote, VoteSeconds, Value::map({{"voteSelectedSeatId", -1}}), [this] { electSheriff(); });
    });
  });
}

void WerewolfGame::electSheriff() {
  // Taken from the votes before speeches opens a stage and clears them. A tie, or no candidate at
  // all, leaves the office empty with 0.
  m_sheriff = counted();
  Record votes = Value::list();
  for (const auto& [from, to] : m_votes) votes.add(Value::map({{"vid", to}, {"kid", from}}));
  for (Player& player : m_players) player.campaign = 0;
  m_room.push(Value::map({{"eventid", SheriffElected},
                          {"campaignSeats", Value::list()},
                          {"voteResult", votes},
                          {"sheriffSeatId", m_sheriff}}));
  speeches(Speak, living(), [this] { vote(); });
}

// Lets the seats speak one by one: each call takes the first and hands the rest to the next call
// when the time is up. With nobody left it clears m_speaker, or the last speaker would go on
// speaking in the stage that follows.
void WerewolfGame::speeches(Phase phase, std::vector<int> seats, Then then) {
  if (seats.empty()) {
    m_speaker = 0;
    return then();
  }
  // Set before enter, which uses it for the speaker lists and to decide who talks.
  m_speaker = seats.front();
  seats.erase(seats.begin());
  const double seconds = m_speaker == m_mySeat ? OwnSpeechSeconds : SpeechSeconds;
  enter(phase, seconds, Value::map({{"speakSeatId", m_speaker}}),
        [this, phase, seats, then] { speeches(phase, seats, then); });
}

// Adds 30 seconds to the person's own speech: with 12 left, 42 are announced. Returns false when
// somebody else or nobody is speaking.
bool WerewolfGame::prolong() {
  constexpr double More = 30;
  if (!m_speaker || m_speaker != m_mySeat) return false;
  const int left = int(m_phaseEnd - m_loop.now() + More);
  m_phaseEnd += More;
  // The old timer must go first, or the speech would still end at the earlier time. m_next is
  // untouched, so the same step follows.
  m_stage.restart();
  m_loop.after(m_phaseEnd - m_loop.now(), m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
  m_room.push(Value::map({{"eventid", Prolonged},
                          {"ec", 200},
                          {"kanuid", m_person},
                          {"seatId", m_mySeat},
                          {"phaseTime", left},
                          {"countDown", left}}));
  return true;
}

// Without mute everybody is named as allowed and nobody as barred, whatever the stage says.
void WerewolfGame::muteOthers(bool mute) {
  Record all = Value::list();
  for (const Player& player : m_players) all.add(player.user);
  m_room.push(Value::map({{"eventid", SpeakersChanged},
                          {"canSpeakList", mute ? speakers(m_speaker, true) : all},
                          {"cannotSpeakList", mute ? speakers(m_speaker, false) : Value::list()}}));
}

void WerewolfGame::vote() {
  enter(Note, VoteSeconds, Value::map({{"voteSelectedSeatId", -1}}), [this] {
    const int out = counted();
    log(PutOut, {out});
    Record votes = Value::list();
    for (const auto& [from, to] : m_votes) votes.add(Value::map({{"vid", to}, {"kid", from}}));
    m_room.push(Value::map({{"eventid", VoteCounted}, {"voteResult", votes}, {"voteKillId", out}}));
    // Leaves four seconds to look at the result. Bound to m_stage, so a wolf who explodes in that
    // time cancels the putting out.
    m_loop.after(4, m_stage, [this, out] { putOut(out); });
  });
}

void WerewolfGame::putOut(int seat) {
  // A tied or empty vote puts nobody out, and night falls at once.
  if (!seat) return night();
  m_players[std::size_t(seat - 1)].death = ByVote;
  // The last words come before goOn, so a death that decides the game is still followed by a
  // speech.
  speeches(LastWords, {seat},
           [this, seat] { goOn([this, seat] { hunterShoots(seat, [this] { passBadge([this] { night(); }); }); }); });
}

void WerewolfGame::hunterShoots(int hunter, Then then) {
  // Seat 0 stands for nobody and must be caught before it is used as an index.
  if (!hunter || m_players[std::size_t(hunter - 1)].role != Hunter) return then();
  Record targets = Value::list();
  for (const int seat : hunter == m_mySeat ? living() : std::vector<int>()) targets.add(Value::map({{"seatId", seat}}));
  enter(Skill, 12,
        Value::map({{"canReleaseSkill", hunter == m_mySeat ? 1 : 0},
                    {"targetSeatList", targets},
                    {"skillRoles", Value::list({Hunter})}}),
        [this, hunter, then] {
          // The hunter is already marked dead and cannot pick himself. If the person makes no
          // choice his entry is 0, and no shot falls.
          const int shot =
              hunter == m_mySeat ? m_votes[hunter] : pick([](const Player& player) { return player.alive(); });
          if (shot) m_players[std::size_t(shot - 1)].death = ByHunter;
          if (shot && hunter != m_mySeat) othersActed(hunter, shot);
          goOn(then);
        });
}

// Goes straight on unless the sheriff has just died.
void WerewolfGame::passBadge(Then then) {
  if (!m_sheriff || m_players[std::size_t(m_sheriff - 1)].alive()) return then();
  enter(TransferBadge, 10, {}, [this, then] {
    // The person names an heir through receive, which has changed m_sheriff by now. If his own
    // dead seat still holds the badge it is lost; for another player a living heir is picked.
    if (m_sheriff != m_mySeat && !m_players[std::size_t(m_sheriff - 1)].alive()) {
      m_sheriff = pick([](const Player& player) { return player.alive(); });
    } else if (!m_players[std::size_t(m_sheriff - 1)].alive()) {
      m_sheriff = 0;
    }
    then();
  });
}

// Carries on with the given step or ends the game. The good side wins when no wolf lives; the
// wolves win when either all villagers or all other good roles are dead. With 2 wolves, 0
// villagers and 3 others the wolves have won.
void WerewolfGame::goOn(Then then) {
  int wolves = 0, villagers = 0, gods = 0;
  for (const Player& player : m_players) {
    if (player.alive()) ++(player.role == Wolf ? wolves : player.role == Villager ? villagers : gods);
  }
  if (!wolves) return finish(GoodMen);
  villagers&& gods ? then() : finish(Wolves);
}

// Opens GameOver first, which shows all roles, and then sends the log with the scores.
void WerewolfGame::finish(int winner) {
  m_inNight = false;
  m_speaker = 0;
  enter(GameOver, 0, Value::map({{"winnerGroup", winner}}), nullptr);
  Record scores = Value::list();
  for (std::size_t i = 0; i < m_players.size(); ++i) {
    // A player wins with his camp, dead or alive. A living winner scores 10 + 3 = 13, a dead loser
    // 2.
    const bool won = (m_players[i].role == Wolf) == (winner == Wolves);
    scores.add(Value::map({{"seatId", i + 1}, {"score", (won ? 10 : 2) + (m_players[i].alive() ? 3 : 0)}}));
  }
  log(Won, {winner});
  m_room.push(Value::map({{"eventid", Log}, {"logs", m_log}, {"scores", scores}, {"mvp", pick([](const Player& player) {
                                                                                    return player.alive();
                                                                                  })}}));
  resetReady();
  Record left = Value::list();
  // Collected and announced before freeKeptSeats lets the seats go.
  for (const Value& record : m_room.info()["game_info"].items()) {
    if (record["user_status"].num() == SeatKept) left.add(record["kanuid"]);
  }
  if (!left.empty()) m_room.push(Value::map({{"eventid", PlayersLeft}, {"leaveKanuId", left}}));
  m_room.freeKeptSeats();
}

// ---- Players

// Those without a phone make up their minds one after another.
void WerewolfGame::playForOthers(Phase phase) {
  if (m_speaker && m_speaker != m_mySeat) {
    // The voice lasts 12 - 3 = 9 seconds and ends before the speaking time does.
    m_voices.speak(m_players[std::size_t(m_speaker - 1)].user, SpeechSeconds - 3);
    m_room.say(m_room.find(m_players[std::size_t(m_speaker - 1)].user),
               Value::map({{"text", Lines[std::size_t(m_picks++) % std::size(Lines)]}}));
  }
  // All night skills share one phase, so the first of skillRoles tells the wolves' stage from the
  // others.
  const bool wolvesChoose = phase == Skill && m_message["skillRoles"][0].whole() == Wolf;
  if (!wolvesChoose && phase != Note && phase != CampaignVote) return;
  // Moves come 0.7 seconds apart, the first after 2.7. Eleven players are done after 2 + 11 * 0.7
  // = 9.7 seconds, within the 15 of a vote.
  double when = 2;
  for (const int seat : living()) {
    const Player& player = m_players[std::size_t(seat - 1)];
    // By day all the living vote, for a sheriff those who are not standing, and at night the
    // wolves.
    const bool chooses = phase == Note || (phase == CampaignVote ? player.campaign != 1 : player.role == Wolf);
    if (seat == m_mySeat || !chooses) continue;
    m_loop.after(when += 0.7, m_stage, [this, seat, phase] {
      // Chosen when the timer fires, not when it is set, so each player can follow the votes given
      // before his.
      const int target = choose([&](const Player& other) {
        // Works because choose and pick hand over the elements of m_players themselves; a copy
        // would give a meaningless distance.
        const int seatOfOther = int(&other - m_players.data()) + 1;
        return other.alive() && (phase == Skill          ? other.role != Wolf && mayDie(seatOfOther)
                                 : phase == CampaignVote ? other.campaign == 1
                                                         : &other != &m_players[std::size_t(seat - 1)]);
      });
      m_votes[seat] = target;
      // The wolves' choices are shown to the person if he is a wolf himself; other votes stay
      // unseen until they are counted.
      if (phase != Skill || !me() || me()->role != Wolf) return;
      othersActed(seat, target);
    });
  }
}

void WerewolfGame::othersActed(int seat, int target) {
  const Player& player = m_players[std::size_t(seat - 1)];
  m_room.push(Value::map({{"eventid", Acted},
                          {"ec", 200},
                          {"kanuid", player.user},
                          {"order", ++m_order},
                          {"seatId", target},
                          {"operaterSeatId", seat},
                          {"operaterRole", player.role}}));
}

// Needs a seated person, which receive has checked. What is in more is added to the message, such
// as the group the seer learns.
void WerewolfGame::acted(int operate, int seat, const Value& more) {
  m_room.push(Value::map({{"eventid", Acted},
                          {"ec", 200},
                          {"kanuid", m_person},
                          {"order", ++m_order},
                          {"seatId", seat},
                          {"operate", operate},
                          {"operaterSeatId", m_mySeat},
                          {"operaterRole", me()->role}})
                  .merge(more));
}

void WerewolfGame::receive(const Value& command) {
  if (!isRunning() || !me()) return;
  const int seat = int(command["seatId"].whole()), operate = int(command["operate"].whole());
  // Ends the stage early: the pending timer is dropped and the kept step is posted to the loop, so
  // it runs after this command has been dealt with.
  const auto endStage = [this] {
    m_stage.restart();
    m_loop.post(m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
  };
  // Seat 0 is allowed and means nobody.
  if (seat < 0 || seat > int(m_players.size())) return;
  if (operate == Explode && me()->role == Wolf) {
    me()->death = ByExplosion;
    acted(operate, seat, Value::map({{"operateState", 1}}));
    m_speaker = 0;
    // Replaces the step that was waiting, so the remaining speeches and the vote are left out and
    // night follows unless the game is decided.
    m_next = [this] { goOn([this] { night(); }); };
    return endStage();
  }
  if (operate == Stand || operate == Withdraw) me()->campaign = operate == Stand ? 1 : 2;
  if (operate == PassBadge) m_sheriff = seat;
  if (m_phase == Skill) return skillUsed(operate, seat);
  m_votes[m_mySeat] = seat;
  acted(operate, seat);
  // A speaker who names no seat gives up the rest of his time.
  if (m_speaker == m_mySeat && seat == 0) endStage();
}

void WerewolfGame::skillUsed(int operate, int seat) {
  Record more = Value::map();
  switch (me()->role) {
    case Seer:
      if (seat) more.set("group", m_players[std::size_t(seat - 1)].role == Wolf ? Wolves : GoodMen);
      break;
    case Savior: m_guarded = seat; break;
    case Witch:
      if (operate == Poison) m_poisoned = seat;
      // Clears the victim now, so the saint's stage finds nobody to save.
      if (operate == Rescue) m_killed = 0, m_rescued = true;
      break;
    // Wolves, the saint and the hunter leave their target here; the callback of their stage reads
    // it when the time is up.
    default: m_votes[m_mySeat] = seat;
  }
  acted(operate, seat, more);
}

// Gives the seat with the most votes, or 0 on a tie or without votes. Votes for 0 are abstentions.
int WerewolfGame::counted() const {
  std::map<int, int> counts;
  for (const auto& [from, to] : m_votes) {
    if (to) ++counts[to];
  }
  int best = 0, most = 0;
  for (const auto& [seat, count] : counts) {
    // An equal count wipes the leader but keeps most, so a larger count can still win. Seats 2 and
    // 5 with 3 votes each give 0; if seat 7 has 4, the result is 7.
    if (count == most) best = 0;
    if (count > most) best = seat, most = count;
  }
  return best;
}

// Follows the current leader unless the advanced m_picks is divisible by 4 or the leader does not
// fit, as when he would vote for himself. From 6 it goes to 7 and follows; from 7 to 8 and picks
// for itself.
int WerewolfGame::choose(const std::function<bool(const Player&)>& fits) {
  const int leader = counted();
  return leader && ++m_picks % 4 && fits(m_players[std::size_t(leader - 1)]) ? leader : pick(fits);
}

// Picks without chance: the same m_picks and players give the same seat. From 4 it goes to 9, and
// 9 / 3 = 3 takes index 3 of five fitting seats. Gives 0 if nobody fits.
int WerewolfGame::pick(const std::function<bool(const Player&)>& fits) {
  std::vector<int> seats;
  for (std::size_t i = 0; i < m_players.size(); ++i) {
    if (fits(m_players[i])) seats.push_back(int(i) + 1);
  }
  m_picks += 5;
  return seats.empty() ? 0 : seats[std::size_t(m_picks / 3) % seats.size()];
}

// Seat numbers from 1 upwards in ascending order, which is also the order of speaking and voting.
std::vector<int> WerewolfGame::living() const {
  std::vector<int> seats;
  for (std::size_t i = 0; i < m_players.size(); ++i) {
    if (m_players[i].alive()) seats.push_back(int(i) + 1);
  }
  return seats;
}

// Finds living holders alone. A dead one gives 0, and callers take that as the role being out of
// the game.
int WerewolfGame::seatOf(int role) const {
  for (const int seat : living()) {
    if (m_players[std::size_t(seat - 1)].role == role) return seat;
  }
  return 0;
}

}  // namespace kx::service
