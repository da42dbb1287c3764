#pragma once

namespace rt {
class Core;
}

// What a player can do. Each function makes one feature known to the app; it stands in the folder of that name.

namespace kelo {

void registerLogin(rt::Core& core);         // signing in and out, as a guest at first
void registerAccount(rt::Core& core);       // signing in with an e-mail address
void registerSocial(rt::Core& core);        // signing in with friends: invitations, what they may see
void registerWelcome(rt::Core& core);       // what a new player is shown
void registerLobby(rt::Core& core);         // choosing a machine, downloading it, unlocking it
void registerSlot(rt::Core& core);          // playing it
void registerProfile(rt::Core& core);       // the bar with the coins, the level and the tier
void registerLevelUp(rt::Core& core);       // reaching a new level
void registerAchievements(rt::Core& core);  // badges and trophies
void registerLeaderboards(rt::Core& core);  // who has won most
void registerBonus(rt::Core& core);         // collecting the coins of each hour
void registerDailySpin(rt::Core& core);     // the free spin of each day
void registerComps(rt::Core& core);         // presents of the operator
void registerGifts(rt::Core& core);         // presents of friends, and to them
void registerPosts(rt::Core& core);         // telling friends, with coins for the first of them
void registerStore(rt::Core& core);         // choosing what to buy, and seeing what it has brought
void registerPayments(rt::Core& core);      // from the tap on an offer to its coins
void registerVip(rt::Core& core);           // tiers and plus mode
void registerMessages(rt::Core& core);      // news of the operator
void registerSettings(rt::Core& core);      // sound, help, and the debug tools
void registerTracking(rt::Core& core);      // what advertisers are told of it

}  // namespace kelo
