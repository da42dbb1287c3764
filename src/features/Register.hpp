#pragma once

namespace rt {
class Core;
}

// What a player can do: a function for each feature, which binds the feature's commands. It is defined in the folder of
// the same name.

namespace kelo {

void registerLogin(rt::Core& core);         // signing in and out, as a guest at first
void registerAccount(rt::Core& core);       // signing in with an e-mail address
void registerSocial(rt::Core& core);        // signing in with Facebook, and inviting friends
void registerWelcome(rt::Core& core);       // what a new player is shown
void registerLobby(rt::Core& core);         // choosing a machine, downloading it, unlocking it
void registerSlot(rt::Core& core);          // playing a machine
void registerProfile(rt::Core& core);       // the bar with the coins, the level and the tier
void registerLevelUp(rt::Core& core);       // reaching a new level
void registerAchievements(rt::Core& core);  // badges and trophies
void registerLeaderboards(rt::Core& core);  // the players who have won most
void registerBonus(rt::Core& core);         // collecting the coins of each hour
void registerDailySpin(rt::Core& core);     // the free spin of each day
void registerComps(rt::Core& core);         // presents of the operator
void registerGifts(rt::Core& core);         // presents of friends, and to them
void registerPosts(rt::Core& core);         // posts for friends, with coins for the first who follow them
void registerStore(rt::Core& core);         // choosing what to buy, and seeing what it has brought
void registerPayments(rt::Core& core);      // paying for it, until the server has credited it
void registerVip(rt::Core& core);           // tiers and plus mode
void registerMessages(rt::Core& core);      // news of the operator
void registerSettings(rt::Core& core);      // sound, help and the debug tools
void registerTracking(rt::Core& core);      // reports to advertisers

}  // namespace kelo
