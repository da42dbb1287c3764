#include "services/network/ServiceDelegateFactory.hpp"

#include "kit/World.hpp"

using namespace kelo;
using rt::make;

TEST(ServiceDelegateFactory, PutsTheSessionOfTheMomentIntoEachCall) {
    kit::World world;
    auto first = make<SessionVO>(), second = make<SessionVO>();
    auto factory = make<ServiceDelegateFactory>(first, 7);

    auto coins = factory->gameEvent().getPlayerCoins(),
         purchase = factory->financial().processPurchaseRequest();
    EXPECT_EQ(coins->request.as<GetPlayerCoinsRequest>()->GameSpecificationVersion, 7u);
    EXPECT_EQ(coins->request.as<BaseRequest>()->Session, first);
    EXPECT_EQ(purchase->request.as<BaseRequest>()->Session, first);
    EXPECT_NE(coins->id, purchase->id);

    factory->resetSession(second);
    EXPECT_EQ(factory->dailySpin().performSpin(3, true, "t")->request.as<BaseRequest>()->Session, second);
    factory->resetSession(nullptr);
    EXPECT_FALSE(factory->gameEvent().getPlayerCoins()->request.as<BaseRequest>()->Session);
    EXPECT_EQ(coins->request.as<BaseRequest>()->Session, first);
}

TEST(ServiceDelegateFactory, SendsNoEmptyTokenButEmptyLists) {
    kit::World world;
    auto factory = make<ServiceDelegateFactory>(nullptr, 1);
    auto tokenOf = [&](String token) {
        return factory->gameEvent()
            .gameEventRequest({}, token)
            ->request.as<MetadataGameEventRequest>()
            ->MetadataToken;
    };
    EXPECT_TRUE(tokenOf("").isNone());
    EXPECT_EQ(tokenOf("t"), "t");
    auto none = factory->gameEvent().updateClientDrivenAchievements({});
    EXPECT_FALSE(none->request.as<UpdateClientDrivenAchievementsRequest>()->Achievements.isNone());
}
