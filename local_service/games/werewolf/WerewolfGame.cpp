#include "local_service/games/werewolf/WerewolfGame.h"

#include <algorithm>
#include <utility>

#include "local_service/fill.h"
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
enum Target : int { MayPoison = 1, MayRescue = 2, IsLost = 3 };  // of the witch
enum LogEntry : int {
  WolvesKilled = 1,
  BearRoared = 6,
  BearWasSilent,
  DayBegan = 101,
  NightBegan = 102,
  Died = 103,
  PutOut = 104,
  Won = 200
};
enum Camp : int { Wolves = 1, GoodMen = 2 };

constexpr double SkillSeconds = 20, SpeechSeconds = 12, OwnSpeechSeconds = 40, VoteSeconds = 15;
constexpr int WithSheriff = 12;

Value listOf(const std::vector<int>& seats) {
  Record list = Value::list();
  for (const int seat : seats) list.add(seat);
  return list;
}

}  // namespace

WerewolfGame::WerewolfGame(Place place, const Value& roles, const Value& speeches)
    : SeatedGame(place), m_roles(roles), m_talk(m_table, speeches) {
  m_table.random.seed(unsigned(place.draw));
}

std::shared_ptr<Game> beginWerewolf(const GamePlace& place) {
  const Value own = place.room.rules()["roles"], roles = own ? own : place.rules["roles"];
  return roles ? std::make_shared<WerewolfGame>(place, roles, place.data["werewolf_speeches"]) : nullptr;
}

// All sleep at night, and the wolves have other things to do.
bool WerewolfGame::isQuiet(std::string_view user) const {
  const auto isDead = [user](const Player& player) { return player.user == user && !player.alive(); };
  return isRunning() && (m_inNight || std::ranges::any_of(m_table.players, isDead));
}

// ---- Before the game

void WerewolfGame::tableReady() {
  m_room.host().empty() ? lead() : leadNoMore();
  const bool personLeads = m_room.host() == m_person || m_room.seats().find(m_person)["isTempHost"].num() == 1;
  if (!personLeads) start();
}

bool WerewolfGame::start() {
  const Value seated = m_room.info()["game_info"];
  const auto records = seated.items();
  const bool allReady =
      std::ranges::all_of(records, [](const Value& record) { return record["readyStatus"].num() == 1; });
  if (isRunning() || seated.size() < m_roles.size() || !allReady) return false;
  m_table.players.assign(std::size_t(m_roles.size()), {});
  m_mySeat = m_sheriff = m_day = m_killed = m_guarded = m_immune = m_grabbed = 0;
  m_rescued = m_hasPoisoned = false;
  double most = 0;
  const std::vector<int> dealt = deal();
  for (const Value& record : records) {
    const int seat = int(record["position"].whole());
    at(seat) = {record["kanuid"].text(), dealt[std::size_t(seat - 1)]};
    if (sameId(record["kanuid"], m_person)) m_mySeat = seat;
    const double given = m_room.rules()["given"][record["kanuid"].text()].num();
    if (given > most) most = given, m_immune = seat;
  }
  ++m_games;
  m_log = Value::list();
  const Value immune = Value::map({{"voidFirstDavoRureId", m_immune}});
  m_room.push(immune.copy().set("eventid", FirstKillVoid));
  enter(StartGame, 3, immune, [this] { offerRoles(); });
  return true;
}

std::vector<int> WerewolfGame::deal() {
  std::vector<int> roles;
  for (const Value& role : m_roles.items()) roles.push_back(int(role.whole()));
  std::ranges::shuffle(roles, m_table.random);
  return roles;
}

void WerewolfGame::log(int type, const std::vector<int>& params) {
  m_log.add(Value::map({{"type", type}, {"params", listOf(params)}}));
}

// The wolf, and whoever can do the most of the others: there is room for four.
void WerewolfGame::offerRoles() {
  constexpr int Most = 4;
  Record offers = Value::list();
  const auto offer = [&](int role) {
    const int number = offers.size();
    if (number == Most || std::ranges::find(m_table.players, role, &Player::role) == m_table.players.end()) return;
    offers.add(Value::map(
        {{"role", role}, {"boardNum", number == 0 ? 2 : 0}, {"cardNum", number == 1 ? 1 : 0}, {"price", RolePrice}}));
  };
  if (me()) offer(Wolf);  // who only leads or looks on takes none
  for (int role = LoveSaint; role > Wolf && me(); --role) offer(role);
  enter(RobRole, 10, Value::map({{"selfRole", 0}, {"robbedRole", 0}, {"robRoles", offers}}), [this] {
    enter(GetRole, 5, Value::map({{"robbedRole", m_grabbed}}), [this] { night(); });
  });
}

bool WerewolfGame::takeRole(int role) {
  const auto holder = std::ranges::find(m_table.players, role, &Player::role);
  if (m_phase != RobRole || !me() || holder == m_table.players.end()) return false;
  std::swap(holder->role, me()->role);
  m_grabbed = role;
  m_message.set("robbedRole", role);  // whoever comes back is offered no other
  m_room.push(Value::map({{"eventid", RoleGrabbed}, {"ec", 200}, {"kanuid", m_person}, {"role", role}}));
  return true;
}

// ---- Stages

void WerewolfGame::enter(Phase phase, double seconds, const Value& more, Then then) {
  m_phase = phase == GameOver ? 0 : phase;
  m_table.chosen.clear();
  m_order = 0;
  m_next = std::move(then);
  m_phaseEnd = m_loop.now() + seconds;
  Record counts = Value::map(), config = Value::list();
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
  m_message.merge(more.isMap() ? more : Value::map());
  m_room.push(m_message);
  m_stage.restart();
  if (phase == GameOver) return;
  m_loop.after(seconds, m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
  playForOthers(phase);
}

Value WerewolfGame::seatInfos(bool openly) const {
  const int mine = m_mySeat ? at(m_mySeat).role : 0;
  Record list = Value::list();
  for (std::size_t i = 0; i < m_table.players.size(); ++i) {
    const Player& player = m_table.players[i];
    const bool isKnown =
        openly || (m_phase >= GetRole && (int(i) + 1 == m_mySeat || (mine == Wolf && player.role == Wolf)));
    Record info = Value::map({{"seatId", i + 1},
                              {"dieType", player.death},
                              {"role", isKnown ? player.role : 0},
                              {"campaignState", player.campaign}});
    if (mine == Wolf && m_phase == Skill) info.set("skillReleasers", wolvesOn(int(i) + 1));
    list.add(info);
  }
  return list;
}

// The pack's choices, which a wolf sees who comes back.
Value WerewolfGame::wolvesOn(int seat) const {
  Record wolves = Value::list();
  for (const auto& [from, to] : m_table.chosen) {
    if (to == seat && at(from).role == Wolf) wolves.add(from);
  }
  return wolves;
}

// Between games everybody may; in the game the speaker alone, and wolves among themselves at night.
Value WerewolfGame::speakers(int speaker, bool allowed) const {
  Record list = Value::list();
  for (std::size_t i = 0; i < m_table.players.size(); ++i) {
    const bool may = !isRunning() || int(i) + 1 == speaker ||
                     (m_inNight && m_table.players[i].role == Wolf && m_table.players[i].alive());
    if (may == allowed) list.add(m_table.players[i].user);
  }
  return list;
}

Value WerewolfGame::stageData() const {
  if (!isRunning()) return Value::map({{"phaseType", -1}, {"msgId", m_messages}, {"inNight", 0}});
  return m_message.copy()
      .set("countDown", std::max(0, int(m_phaseEnd - m_loop.now())))
      .set("seatInfos", seatInfos(false));
}

void WerewolfGame::night() {
  m_inNight = true;
  m_table.day = ++m_day;
  const int lastGuarded = std::exchange(m_guarded, 0);
  m_killed = m_poisoned = 0;
  m_killedHow = ByWolves;
  log(NightBegan, {m_day});
  enter(Night, 4, {}, [this, lastGuarded] {
    enter(Skill, SkillSeconds, nightTargets(lastGuarded), [this, lastGuarded] {
      m_killed = m_table.counted();
      if (const int savior = m_table.seatOf(Savior); savior && savior != m_mySeat) {
        m_guarded = m_table.pick(
            [&](const Player& player) { return player.alive() && (!lastGuarded || &player != &at(lastGuarded)); });
      }
      log(WolvesKilled, {m_killed});
      if (me() && me()->role == Wolf) m_room.push(Value::map({{"eventid", WolvesAgreed}, {"seat", m_killed}}));
      m_table.seatOf(Witch) ? witchWakes() : saintWakes();
    });
  });
}

// Who has nobody to choose is advised, and gets no list.
Value WerewolfGame::nightTargets(int lastGuarded) {
  const Player* mine = me();
  const bool isAwake = mine && mine->alive();
  Record stage = Value::map({{"canReleaseSkill", isAwake ? 1 : 0}, {"skillRoles", Value::list({Wolf, Seer, Savior})}});
  if (!isAwake || (mine->role != Wolf && mine->role != Seer && mine->role != Savior)) return stage;
  Record targets = Value::list();
  for (const int seat : living()) {
    const bool fits = mine->role == Wolf   ? at(seat).role != Wolf && mayDie(seat)
                      : mine->role == Seer ? seat != m_mySeat
                                           : seat != lastGuarded;
    if (fits) targets.add(Value::map({{"seatId", seat}}));
  }
  return stage.set("targetSeatList", targets);
}

// She has one potion of each kind. Without the good one she doesn't hear who has been killed, and herself she can save
// in the first night alone.
void WerewolfGame::witchWakes() {
  const bool acts = m_table.seatOf(Witch) == m_mySeat;
  Record targets = Value::list();
  const auto offer = [&targets](int seat, Target type) {
    targets.add(Value::map({{"seatId", seat}, {"type", int(type)}}));
  };
  if (acts && !m_rescued) offer(m_killed, m_killed == m_mySeat && m_day > 1 ? IsLost : MayRescue);
  for (const int seat : acts && !m_hasPoisoned ? living() : std::vector<int>()) {
    if (seat != m_mySeat && (seat != m_killed || m_rescued)) offer(seat, MayPoison);
  }
  enter(Skill, 12,
        Value::map(
            {{"canReleaseSkill", acts ? 1 : 0}, {"targetSeatList", targets}, {"skillRoles", Value::list({Witch})}}),
        [this, acts] {
          const bool keepsPotion = acts || !m_killed || m_table.seatOf(LoveSaint);  // he comes first
          if (!keepsPotion && !std::exchange(m_rescued, true)) m_killed = 0;
          saintWakes();
        });
}

// Whom he saves, he dies for. Without a phone he does so for those who have a skill.
void WerewolfGame::saintWakes() {
  const int saint = m_table.seatOf(LoveSaint);
  if (!saint || !m_killed || m_killed == saint) return bearListens();
  const bool acts = saint == m_mySeat;
  Record targets = Value::list();
  if (acts) targets.add(Value::map({{"seatId", m_killed}}));
  enter(Skill, 12,
        Value::map(
            {{"canReleaseSkill", acts ? 1 : 0}, {"targetSeatList", targets}, {"skillRoles", Value::list({LoveSaint})}}),
        [this, saint] {
          const bool saves = saint == m_mySeat ? m_table.chosen[saint] == m_killed : at(m_killed).role != Villager;
          if (saves) m_killed = saint, m_killedHow = BySaving;
          bearListens();
        });
}

void WerewolfGame::bearListens() {
  const int bear = m_table.seatOf(Bear), count = int(m_table.players.size());
  if (!bear) return morning();
  const auto isWolf = [this](int index) {
    return m_table.players[std::size_t(index)].alive() && m_table.players[std::size_t(index)].role == Wolf;
  };
  const bool roars = isWolf(bear % count) || isWolf((bear + count - 2) % count);
  log(roars ? BearRoared : BearWasSilent, {});
  enter(Skill, 4,
        Value::map({{"canReleaseSkill", 0}, {"targetSeatList", Value::list()}, {"skillRoles", Value::list({Bear})}}),
        [this] { morning(); });
  m_room.push(Value::map({{"eventid", Acted},
                          {"ec", 200},
                          {"kanuid", at(bear).user},
                          {"order", ++m_order},
                          {"operate", int(roars ? Roars : IsSilent)},
                          {"operaterRole", int(Bear)}}));
}

void WerewolfGame::morning() {
  m_inNight = false;
  m_talk.forget();
  std::vector<int> dead;
  int hunter = 0;
  for (const auto& [seat, death] :
       {std::pair(m_killed == m_guarded ? 0 : m_killed, m_killedHow), {m_poisoned, ByPoison}}) {
    if (!seat || !at(seat).alive()) continue;
    at(seat).death = death;
    dead.push_back(seat);
    if (at(seat).role == Hunter) hunter = seat;
  }
  log(Died, dead);
  log(DayBegan, {m_day});
  enter(Day, 3, Value::map({{"canReleaseSkill", me() && me()->alive() ? 1 : 0}}), [this, dead, hunter] {
    enter(NoticeDead, 6, Value::map({{"dieSeatIds", listOf(dead)}}), [this, hunter] {
      const auto day = [this] {
        passBadge([this] {
          m_day == 1 && m_roles.size() == WithSheriff ? elect() : speeches(Speak, living(), [this] { vote(); });
        });
      };
      goOn([this, hunter, day] { hunterShoots(hunter, day); });
    });
  });
}

// ---- The day

void WerewolfGame::elect() {
  for (Player& player : m_table.players) player.campaign = player.alive() ? Undecided : Stays;
  enter(ConfirmCampaign, 12, {}, [this] {
    for (const int seat : living()) {
      int& campaign = at(seat).campaign;
      if (campaign == Undecided) campaign = seat != m_mySeat && m_table.random() % 3 == 0 ? Stands : Stays;
    }
    const std::vector<int> candidates = m_table.standing();
    if (candidates.size() < 2) return elected(candidates.empty() ? 0 : candidates.front());
    m_room.push(Value::map({{"eventid", SheriffElected},
                            {"campaignSeats", listOf(candidates)},
                            {"voteResult", Value::list()},
                            {"sheriffSeatId", 0}}));
    speeches(CampaignSpeak, candidates, [this] {
      const std::vector<int> left = m_table.standing();
      if (left.size() < 2) return elected(left.empty() ? 0 : left.front());
      enter(CampaignVote, VoteSeconds, Value::map({{"voteSelectedSeatId", -1}}),
            [this] { elected(m_table.counted()); });
    });
  });
}

void WerewolfGame::elected(int sheriff) {
  m_sheriff = sheriff;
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
    m_speaker = 0;
    return then();
  }
  m_speaker = *next;
  seats.erase(seats.begin(), next + 1);  // whoever comes back before his turn still has it
  const double seconds = m_speaker == m_mySeat ? OwnSpeechSeconds : SpeechSeconds;
  enter(phase, seconds, Value::map({{"speakSeatId", m_speaker}, {"speakStartSeatId", isFirst ? m_speaker : 0}}),
        [this, phase, seats, then] { speeches(phase, seats, then, false); });
}

bool WerewolfGame::prolong() {
  constexpr double More = 30;
  if (!m_speaker || m_speaker != m_mySeat) return false;
  const int left = int(m_phaseEnd - m_loop.now() + More);
  m_phaseEnd += More;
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
    log(PutOut, {out});
    m_room.push(Value::map({{"eventid", VoteCounted}, {"voteResult", m_table.votes()}, {"voteKillId", out}}));
    m_loop.after(4, m_stage, [this, out] { putOut(out); });
  });
}

void WerewolfGame::putOut(int seat) {
  if (!seat) return night();
  at(seat).death = ByVote;
  speeches(LastWords, {seat},
           [this, seat] { goOn([this, seat] { hunterShoots(seat, [this] { passBadge([this] { night(); }); }); }); });
}

void WerewolfGame::hunterShoots(int hunter, Then then) {
  if (!hunter || at(hunter).role != Hunter) return then();
  Record targets = Value::list();
  for (const int seat : hunter == m_mySeat ? living() : std::vector<int>()) targets.add(Value::map({{"seatId", seat}}));
  enter(Skill, 12,
        Value::map({{"canReleaseSkill", hunter == m_mySeat ? 1 : 0},
                    {"targetSeatList", targets},
                    {"skillRoles", Value::list({Hunter})}}),
        [this, hunter, then] {
          const int shot = hunter == m_mySeat ? m_table.chosen[hunter]
                                              : m_table.pick([](const Player& player) { return player.alive(); });
          if (shot) at(shot).death = ByHunter;
          if (shot && hunter != m_mySeat) acted(hunter, shot);
          goOn(then);
        });
}

void WerewolfGame::passBadge(Then then) {
  if (!m_sheriff || at(m_sheriff).alive()) return then();
  enter(TransferBadge, 10, {}, [this, then] {
    if (m_sheriff && !at(m_sheriff).alive()) {  // else the person has chosen
      const int heir = m_sheriff == m_mySeat ? 0 : m_table.pick([](const Player& player) { return player.alive(); });
      acted(std::exchange(m_sheriff, heir), heir, PassBadge);
    }
    then();
  });
}

void WerewolfGame::goOn(Then then) {
  int wolves = 0, villagers = 0, gods = 0;
  for (const Player& player : m_table.players) {
    if (player.alive()) ++(player.role == Wolf ? wolves : player.role == Villager ? villagers : gods);
  }
  if (!wolves) return finish(GoodMen);
  villagers&& gods ? then() : finish(Wolves);
}

void WerewolfGame::finish(int winner) {
  m_inNight = false;
  m_speaker = 0;
  enter(GameOver, 0, Value::map({{"winnerGroup", winner}}), nullptr);
  Record scores = Value::list();
  for (std::size_t i = 0; i < m_table.players.size(); ++i) {
    const bool won = (m_table.players[i].role == Wolf) == (winner == Wolves);
    scores.add(Value::map({{"seatId", i + 1}, {"score", (won ? 10 : 2) + (m_table.players[i].alive() ? 3 : 0)}}));
  }
  log(Won, {winner});
  m_room.push(
      Value::map({{"eventid", Log}, {"logs", m_log}, {"scores", scores}, {"mvp", m_table.pick([](const Player& player) {
                                                                            return player.alive();
                                                                          })}}));
  resetReady();
  Record left = Value::list();
  for (const Value& record : m_room.info()["game_info"].items()) {
    if (record["user_status"].num() == SeatKept) left.add(record["kanuid"]);
  }
  if (!left.empty()) m_room.push(Value::map({{"eventid", PlayersLeft}, {"leaveKanuId", left}}));
  m_room.freeKeptSeats();
}

// ---- Players

void WerewolfGame::speak(Phase phase) {
  const Value text = m_talk.speech(m_speaker, phase == LastWords       ? "last"
                                              : phase == CampaignSpeak ? "badge"
                                              : m_day == 1             ? "first"
                                                                       : "later");
  m_voices.speak(at(m_speaker).user, SpeechSeconds - 3);
  m_room.say(m_room.find(at(m_speaker).user), Value::map({{"text", text}}));
}

int WerewolfGame::targetOf(int seat, Phase phase) {
  const auto fits = [&](const Player& other) {
    return other.alive() &&
           (phase == Skill ? other.role != Wolf && mayDie(m_table.seatOf(other)) : other.campaign == Stands);
  };
  if (phase == Note) return m_talk.voteOf(seat, m_sheriff);
  return phase == Skill || m_table.random() % 2 > 0 ? m_table.agree(fits) : m_table.pick(fits);
}

// Those without a phone make up their minds one after another.
void WerewolfGame::playForOthers(Phase phase) {
  if (m_speaker && m_speaker != m_mySeat) speak(phase);
  const bool wolvesChoose = phase == Skill && m_message["skillRoles"][0].whole() == Wolf;
  if (!wolvesChoose && phase != Note && phase != CampaignVote) return;
  double when = 2;
  for (const int seat : living()) {
    const Player& player = at(seat);
    const bool chooses = phase == Note || (phase == CampaignVote ? player.campaign != Stands : player.role == Wolf);
    if (seat == m_mySeat || !chooses) continue;
    m_loop.after(when += 0.7, m_stage, [this, seat, phase] {
      const int target = targetOf(seat, phase);
      m_table.chosen[seat] = target;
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
  const Player& mine = *me();
  const bool isPlain = !operate, chooses = mine.alive() && isPlain;
  if (!m_next || seat < 0 || seat > int(m_table.players.size())) return false;
  switch (m_phase) {
    case Skill:
      return isPlain && m_message["canReleaseSkill"].num() == 1 && m_message.has("targetSeatList") &&
             (!seat || potionFor(seat) != IsLost);
    case Note: return chooses && (!seat || at(seat).alive());
    case CampaignVote: return chooses && mine.campaign == Stays && (!seat || at(seat).campaign == Stands);
    case ConfirmCampaign: return mine.campaign == Undecided && operate == (seat ? Stand : 0);
    case TransferBadge: return operate == PassBadge && m_sheriff == m_mySeat && (!seat || at(seat).alive());
    default: break;
  }
  if (operate == Explode) return mine.alive() && mine.role == Wolf && (m_phase == Speak || m_phase == CampaignSpeak);
  if (operate == Withdraw) return m_phase == CampaignSpeak && mine.campaign == Stands;
  return isPlain && !seat && m_speaker == m_mySeat;
}

void WerewolfGame::heard(const Value& command) {
  if (!isRunning() || !me()) return;
  const int seat = int(command["seatId"].whole());
  int operate = int(command["operate"].whole());
  // A witch's phone names a potion with every seat, also when she votes. What she was offered says which one it is.
  if (operate == MayPoison || operate == MayRescue) operate = 0;
  if (!mayDo(operate, seat)) return;
  if (m_phase == Skill) return skillUsed(seat);
  if (operate == Explode) return explode();
  if (m_phase == ConfirmCampaign) me()->campaign = seat ? Stands : Stays;
  if (operate == Withdraw) me()->campaign = Withdrawn;
  if (operate == PassBadge) m_sheriff = seat;
  m_table.chosen[m_mySeat] = seat;
  acted(m_mySeat, seat, operate);
  if (operate == PassBadge || (m_speaker == m_mySeat && !operate)) endStage();
}

void WerewolfGame::endStage() {
  m_stage.restart();
  m_loop.post(m_stage, [this] { Then(std::exchange(m_next, nullptr))(); });
}

// The night comes at once. Nobody is elected any more, and a sheriff takes his badge with him.
void WerewolfGame::explode() {
  acted(m_mySeat, m_mySeat, Explode, Value::map({{"operateState", 1}}));
  me()->death = ByExplosion;
  for (Player& player : m_table.players) player.campaign = Stays;
  if (m_sheriff == m_mySeat) m_sheriff = 0;
  m_speaker = 0;
  m_next = [this] { goOn([this] { night(); }); };
  endStage();
}

int WerewolfGame::potionFor(int seat) const {
  for (const Value& target : m_message["targetSeatList"].items()) {
    if (target["seatId"].whole() == seat) return int(target["type"].whole());
  }
  return IsLost;
}

void WerewolfGame::skillUsed(int seat) {
  Record more = Value::map();
  int operate = 0;
  switch (me()->role) {
    case Seer:
      if (seat) more.set("group", at(seat).role == Wolf ? Wolves : GoodMen);
      break;
    case Savior: m_guarded = seat; break;
    case Witch:
      if (!seat) break;
      operate = potionFor(seat);
      if (operate == MayPoison) m_poisoned = seat, m_hasPoisoned = true;
      if (operate == MayRescue) m_killed = 0, m_rescued = true;
      break;
    default: m_table.chosen[m_mySeat] = seat;
  }
  acted(m_mySeat, seat, operate, more);
}

}  // namespace kx::service
