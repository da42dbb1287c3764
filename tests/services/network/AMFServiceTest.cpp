/*
 * Tests how the AMF client carries calls through lost, damaged and late answers, expired sessions
 * and a sign-out. A call goes from the factory through invoke to the client and on to GameService,
 * which runs behind a fake server and checks the session. Failures appear as notes at the witness,
 * and each ending is written into one text in the order of arrival. The connection and the service
 * share the session number: openSession raises it for both, and raising service.accepted alone
 * makes the client's session out of date.
 */
#include "common/contracts/Contracts.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "FakeConnection.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "runtime/amf/Envelope.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

using namespace kelo;
using namespace rt;

namespace {

// A game service that accepts one player's session and recognises repeated calls. `done` records for which player it
// has done something.
struct GameService {
    explicit GameService(kit::FakeServer& server) {
        // Looks for a stored answer first, so a repeated id gets the old answer and nothing is
        // done again. The damage flag is cleared as it is read, so it spoils one answer, and only
        // after the work has been done.
        server.on("/Slots/amf", [this](const http::Request& request) {
            const std::string id = kit::callId(request);
            std::string answer = answers[id];
            if (answer.empty())
                answer = carryOut(id, amf::readMessage(request.body).body[0].as<BaseRequest>());
            return kit::FakeServer::Answer{.body = std::exchange(isDamaged, false) ? "rubbish" : answer};
        });
    }
    // The session's first byte names the player and the second is the session number. A wrong
    // number gives SESSION_EXPIRED, whatever `refusal` says.
    std::string carryOut(const std::string& id, const Ref<BaseRequest>& request) {
        int player = request->Session->Bytes[0].toInt(), session = request->Session->Bytes[1].toInt();
        auto result = make<GetPlayerCoinsResult>();
        result->ErrorCode = session == accepted ? refusal : int(Q9Error::SESSION_EXPIRED);
        result->Status = result->ErrorCode ? "Failure" : "Success";
        std::string answer(asText(amf::writeAnswer(amf::RESULT, Value::list({result}))));
        // A refusal returns before the answer is stored. The same call can therefore be sent again
        // under its id after a renewal and is then carried out.
        if (result->ErrorCode) return answer;
        done += "player" + std::to_string(player) + " ";
        return answers[id] = answer;
    }
    std::map<std::string, std::string> answers;  // by the call's id
    // A `refusal` of 0 means that calls succeed; any other number is returned as the error code.
    int accepted = 0, refusal = 0;
    bool isDamaged = false;
    std::string done;
};

struct AMFServiceTest : testing::Test {
    AMFServiceTest() {
        describeContracts();
        core.add(make<AMFServiceProxy>(connection));
        auto code = [](const Ref<Q9Error>& error) { return std::to_string(error->code()); };
        witness
            ->hear(NotesAMFService::FATAL_SERVICE_ERROR, [=](auto& error) { return "fatal " + code(error); })
            .hear(NotesAMFService::INVALID_GAME_SPECIFICATION, "old-game")
            .hear(NotesBalance::GET_BALANCE_FROM_SERVER, "balance?");
        core.add(witness);
        client().connect("https://server/Slots/amf");
        openSession(1);
    }
    AMFServiceProxy& client() { return core.proxy<AMFServiceProxy>(); }

    void openSession(int player) {  // as a login or a renewal does
        if (!connection->player) connection->player = make<SessionVO>();
        // Raising the number here keeps client and service in step. The bytes must be set before
        // the connection tells of the new session, because waiting calls are then sent again.
        connection->player->Bytes = {player, ++service.accepted};
        connection->tell(Q9GameEvent::SESSION_REFRESHED, true);
        // Takes the session just opened; calls made by an earlier factory belong to the session
        // before it.
        factory = make<ServiceDelegateFactory>(connection->player, 1);
    }
    // Takes the witness's notes at the moment a call ends, so they stand before its result: "fatal
    // 9102 balance? failed9102".
    Ref<ServiceDelegate> invoke(Ref<ServiceDelegate> call) {
        call->sigComplete.add(ear.get(), [this](ServiceDelegate& call) {
            answers += witness->take();
            answers += call.success() ? "ok " : "failed" + std::to_string(call.result()->ErrorCode) + " ";
        });
        client().invoke(call);
        return call;
    }
    Ref<ServiceDelegate> collect() { return invoke(factory->allocation().collectAllocationRequest("")); }
    // Returns the endings, then a bar, then any notes that no call's ending has collected. An
    // empty right side means that no note came afterwards.
    std::string heard() { return std::exchange(answers, {}) + "| " + witness->take(); }
    std::string done() { return std::exchange(service.done, {}); }

    struct Ear : Object {};
    // The order matters: the server comes from the world, and the service registers with that
    // server while it is built.
    kit::World world;
    kit::FakeServer& server = world.server;
    GameService service{server};
    Ref<FakeConnection> connection = make<FakeConnection>();
    Ref<kit::Witness> witness = make<kit::Witness>();
    Ref<Ear> ear = make<Ear>();
    Core& core = Core::get("lobby");
    Ref<ServiceDelegateFactory> factory;
    std::string answers;
};

}  // namespace

TEST_F(AMFServiceTest, EachCallEndsOnceWhateverHappensToIt) {
    using Outcome = ServiceDelegate::Outcome;
    // A call is sent up to three times, so two refused connections still end in "ok" and three end
    // it as lost. An error code such as 7300 is an ordinary answer and raises no note, but 7102
    // also announces the old game. Damaged and lost calls share the code 9102 and differ in their
    // outcome.
    const struct {
        const char* trouble;
        std::function<void()> prepare;
        Outcome outcome;
        const char* heard;
    } cases[] = {
        {"none", [] {}, Outcome::answered, "ok | "},
        {"refused", [this] { service.refusal = 7300; }, Outcome::answered, "failed7300 | "},
        {"old game", [this] { service.refusal = 7102; }, Outcome::refused, "old-game failed7102 | "},
        {"lost twice", [this] { server.refuse("/Slots", 2); }, Outcome::answered, "ok | "},
        {"lost each time", [this] { server.refuse("/Slots", 3); }, Outcome::lost,
         "fatal 9102 balance? failed9102 | "},
        {"silent", [this] { server.staySilent("/Slots"); }, Outcome::silent,
         "fatal 9103 balance? failed9103 | "},
        {"damaged", [this] { service.isDamaged = true; }, Outcome::damaged,
         "fatal 9102 balance? failed9102 | "},
    };
    for (auto& [trouble, prepare, outcome, expected] : cases) {
        // Undoes the refusal of the case before; the damage flag clears itself.
        service.refusal = 0;
        prepare();
        auto call = collect();
        // Long enough for the silent case to run into its time limit.
        world.run(31_s);
        EXPECT_EQ(call->outcome(), outcome) << trouble;
        EXPECT_EQ(heard(), expected) << trouble;
    }
}

TEST_F(AMFServiceTest, AFailureIsOneCallsOwn) {
    server.refuse("/Slots");
    for (int i = 0; i < 5; ++i) collect();
    // By now four calls are through and the fifth is waiting for its next attempt. It follows
    // within the next second, which makes 5 + 1 = 6 requests.
    world.run(500_ms);
    EXPECT_EQ(heard(), "ok ok ok ok | ");
    world.run(1_s);
    EXPECT_EQ(heard(), "ok | ");
    EXPECT_EQ(server.log.size(), 6u) << "only the one that failed is sent again";
}

TEST_F(AMFServiceTest, WhatTheServerHasDoneIsNotDoneTwice) {
    // Two answers are lost on the way back, after the service has worked. The third request brings
    // the stored answer, and the fourth is the slot invoking the same call again, with the same
    // id. That gives two endings but one deed.
    server.cutShort("/Slots", 2);
    collect()->sigComplete.once(ear.get(), [this](ServiceDelegate& call) {
        client().invoke(Ref<ServiceDelegate>(&call));  // as a slot does
    });
    world.run(5_s);
    EXPECT_EQ(server.log.size(), 4u);
    EXPECT_EQ(heard(), "ok ok | ");
    EXPECT_EQ(done(), "player1 ");

    // An unreadable answer doesn't show whether the work was done, and here it was. The call ends
    // without another attempt, so the log grows only from 4 to 5.
    service.isDamaged = true;
    collect();
    world.run(5_s);
    EXPECT_EQ(done(), "player1 ");
    EXPECT_EQ(server.log.size(), 5u) << "not asked again";
}

TEST_F(AMFServiceTest, AnExpiredSessionIsRenewedForAllCallsAtOnce) {
    ++service.accepted;
    // Holds back one of the ten answers for 300 ms, so its refusal arrives after the other nine
    // have been renewed.
    server.delay("/Slots", 300_ms);
    for (int i = 0; i < 10; ++i) collect();
    world.run(100_ms);
    EXPECT_EQ(heard(), "| ");
    EXPECT_EQ(connection->refreshes, 9) << "asked for by each; the console joins them";
    openSession(1);
    world.run(100_ms);
    EXPECT_EQ(heard(), "ok ok ok ok ok ok ok ok ok | ");
    world.run(300_ms);
    EXPECT_EQ(heard(), "ok | ") << "refused after the renewal";
    // The late refusal concerns the old session, so the call is just sent again with the new one
    // and asks for no further renewal.
    EXPECT_EQ(connection->refreshes, 9);

    // Now the service refuses even the right session. The call may wait for one renewal, and the
    // second refusal is final, or it would go round forever.
    service.refusal = Q9Error::SESSION_EXPIRED;
    collect();
    world.run(50_ms);
    openSession(1);
    world.run(50_ms);
    EXPECT_EQ(heard(), "failed1003 | ") << "renewed once, and no more";
}

TEST_F(AMFServiceTest, ARenewalThatFailsEndsWhatWaitsForIt) {
    ++service.accepted;
    for (int i = 0; i < 3; ++i) collect();
    world.run(50_ms);
    // Ends the waiting calls inside tell itself: the check follows without a run of the loop.
    connection->tell(Q9GameEvent::SESSION_REFRESHED, false);
    const std::string end = "fatal 9101 balance? failed9101 ";  // the lobby shows one message for all
    EXPECT_EQ(heard(), end + end + end + "| ");
    collect();
    world.run(50_ms);
    // Three requests came from the first calls and one from this call; a failed renewal doesn't
    // keep the next call from asking.
    EXPECT_EQ(connection->refreshes, 4) << "the next one asks again";
    openSession(1);
    world.run(50_ms);
    EXPECT_EQ(heard(), "ok | ");

    // No call is waiting now, so the same failure raises no note.
    connection->tell(Q9GameEvent::SESSION_REFRESHED, false);
    EXPECT_EQ(heard(), "| ") << "a sign-in that fails is the login screen's affair";
}

TEST_F(AMFServiceTest, NothingOfAPlayerOutlivesHisSession) {
    // Made with the first player's session but not sent until the second player is signed in.
    auto late = factory->allocation().collectAllocationRequest("");
    server.refuse("/Slots");
    collect();  // waits to be sent again
    server.staySilent("/Slots");
    auto silent = collect();
    ++service.accepted;
    collect();  // waits for the new session
    world.run(50_ms);
    done();
    // Catches one call in each state: waiting for a repeat, waiting for an answer, and waiting for
    // a renewal. All three end at once with 9101 and without a fatal note.
    connection->signOut();
    EXPECT_EQ(heard(), "failed9101 failed9101 failed9101 | ");

    openSession(2);
    // Neither the unsent call nor the one already ended may run in the new player's session. Both
    // fail with 9101.
    invoke(late);
    client().invoke(silent);
    // A minute leaves room for a forgotten repeat or answer to show itself; the service must have
    // done nothing.
    world.run(60_s);
    EXPECT_EQ(heard(), "failed9101 failed9101 | ");
    EXPECT_EQ(done(), "");
    collect();
    world.run(50_ms);
    EXPECT_EQ(done(), "player2 ");
}
