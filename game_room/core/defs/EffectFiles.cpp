/*
 * Holds the tables of sound and animation files and looks rows up by the numbers that the callers
 * have. Sounds and level films go through `rowFrom`, which answers an unknown number with an empty
 * row. The effects for friends are handed out as a whole table.
 */
#include "game_room/core/defs/EffectFiles.h"

#include <cstddef>

#include "foundation/widgets/NobleLevel.h"

namespace kx::room {
namespace {

// The position is the id: the first row is sound 1. A new sound goes at the end, or the ids after
// it shift.
constexpr std::string_view sounds[] = {
    "2019/08/08/1565267184290-emoji_music_daxiao.mp3",      // laughter
    "2019/08/12/1565580743571-emoji_music_huanhu.mp3",      // cheering
    "2019/08/12/1565580743577-emoji_music_jingya.mp3",      // surprise
    "2019/08/08/1565267212518-emoji_music_xintiao.mp3",     // heartbeat
    "2019/08/08/1565267212501-emoji_music_xusheng.mp3",     // booing
    "2019/08/08/1565267212530-emoji_music_zhangsheng.mp3",  // applause
};

// Rows with an empty second path have no film and can only play the animation.
constexpr EffectFiles friends[] = {
    {"2020/07/03/1593772173952-kx_wolf_friend_effect_1.svga", "2020/07/03/1593772175219-kx_wolf_friend_effect_1.mp4"},
    {"2020/07/03/1593747312273-kx_wolf_friend_effect_2.svga", "2020/07/03/1593747313535-kx_wolf_friend_effect_2.mp4"},
    {"2020/07/03/1593747367784-kx_wolf_friend_effect_3.svga", "2020/07/03/1593747369054-kx_wolf_friend_effect_3.mp4"},
    {"2020/05/06/1588745317455-kx_fiend_v2_haveheader.svga", ""},
    {"2021/02/02/1612233079263-kx_friend_effect_214.svga", ""},
    {"s1/u/gahhggegh/newRoom/520Activity2.svga", ""},
    {"s1/u/dfbebjid/520Activity3.svga", ""},
};

// One film for each level from `NobleLevel::level_10` upwards, without gaps.
constexpr std::string_view levelUps[] = {"s1/u/bebedjjhb/levelup_zijue.mp4",  "s1/u/bebedjjhb/levelup_bojue.mp4",
                                         "s1/u/bebedjjhb/levelup_houjue.mp4", "s1/u/bebedjjhb/levelup_gongjue.mp4",
                                         "s1/u/bebedjjhb/levelup_king.mp4",   "s1/u/bebedjjhb/levelup_hunagdi.mp4"};

// `first` is the id of row 0. With sounds, id 6 gives row 5, the last of six, while 7 gives 6,
// which is past the end, and so an empty row. Testing the lower bound first keeps the index from
// being negative.
template <class Row, std::size_t Size>
Row rowFrom(int first, const Row (&rows)[Size], int id) {
  return id >= first && id - first < static_cast<int>(Size) ? rows[id - first] : Row();
}

}  // namespace

std::string_view roomSoundEffect(int soundId) { return rowFrom(1, sounds, soundId); }
std::string_view nobleLevelUpFilm(int level) { return rowFrom(NobleLevel::level_10, levelUps, level); }
// The span points into the constant table, so it stays valid for the whole run.
std::span<const EffectFiles> friendEffects() { return friends; }

}  // namespace kx::room
