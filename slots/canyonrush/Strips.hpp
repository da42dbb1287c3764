#pragma once

namespace canyonrush {

// The symbols on each reel, in their order. The server draws its results from these strips, and the game shows them
// while the reels roll.
inline constexpr const char* STRIPS[] = {
    "A J P1 J T K P2 P1 N T A J P3 Q T A N P4 K N P4 Q N T P2 N T P4 A Q T P4 J Q S N Q P1 A P1 Q P4 N "
    "P3 Q P3 J N P4 N Q P4 N Q J N A P1 T S N Q N A P4 Q N N A",
    "P2 J N P4 J K P3 N K P1 N P2 N J J P2 A N P3 K J J N K P2 Q P4 P4 N A S K T N P2 K A W N K A Q P2 A "
    "N N Q A Q P4 N K K S A P3 K P2 A N P2 T T N P1 A K P4 P1 P1 A N N P4 N Q Q P3 N N P4 K N P4 K N P2 "
    "K N P3 A K P2 A N K",
    "P4 T J J W Q T A K K K P1 Q K T P3 A J K P2 Q Q K Q P4 T K Q K J K P3 T K K K Q P4 J P1 T T S Q Q K "
    "N T K P1 J T Q P1 J P1 J T T T K N P3 T T P1 J J P1 T J J J T T P2 T J T J P1 J J P1 K Q T J T T P2 "
    "K Q T T P2",
    "N A P3 J P4 T P1 K P4 P2 J S K P2 P2 N W A J P3 P2 P1 N N P1 Q P4 T S N J P1 K A P1 P3 P3 T J P3 Q "
    "N P2 T P3 J Q N P2 N P3 Q P4 A J P3 A J P3 A N",
    "Q K T P4 K P1 P1 J N P3 K K T S P2 Q N P4 T P1 P4 N A P4 J P1 A P1 P1 J A A P2 P3 J A A P2 K K T S "
    "A P3 J P3 T A P3 T A P4 P1 A"};

inline constexpr int ROWS = 4;  // the visible symbols of each reel

}  // namespace canyonrush
