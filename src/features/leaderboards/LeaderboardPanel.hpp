#pragma once
#include "common/contracts/Lobby.hpp"
#include "runtime/core/Core.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/HeaderTabs.hpp"

namespace kelo {

enum class LeaderboardTab { FRIENDS, WORLD };

// The leaderboard rises from the lower edge of the lobby. The best three players stand on steps, the others in a list.
class CompatibleFacebookLeaderboardView final : public BaseComponent, public Skinned {
public:
    CompatibleFacebookLeaderboardView(const CompatibleAssetsManager& assets, const rt::Rect& screen)
        : BaseComponent(assets), _screen(screen) {}
    void init() override;

    void open(LeaderboardTab tab);
    LeaderboardTab tab() const { return _tab; }
    void showLeaders(const List<Leader>& leaders);
    void askForFriends();  // asks the player to let the app see the list of friends
    void leave();

    rt::Signal<LeaderboardTab> sigTabChosen;
    rt::Signal<> sigClosed, sigInvite, sigAllow;

    int top = 0, tabX = 0, tabWidth = 0, podiumX = 0, listX = 0, rowHeight = 0, portraitSize = 0;
    int stepWidth = 0, goldHeight = 0, silverHeight = 0, bronzeHeight = 0;
    rt::Point panelSize;  // size of the visible part
    ButtonStyle inviteButtonStyle, allowButtonStyle;
    FontStyle tabStyle, tabOffStyle, titleStyle, stepRankStyle, stepScoreStyle, rankStyle, nameStyle,
        levelStyle, scoreStyle;

private:
    void addStep(const Leader& leader, int place);
    rt::Ref<rt::Node> addPerson(Container& step, const Leader& leader, double size, std::uint32_t rim);
    void dropCrown(Container& step, const rt::Node& portrait);
    void addList(const List<Leader>& leaders);

    const rt::Rect _screen;
    LeaderboardTab _tab = LeaderboardTab::FRIENDS;
    rt::Ref<HeaderTabs> _tabs;
    rt::Ref<rt::Container> _board;
    rt::Ref<CompatibleButton> _invite;
};

}  // namespace kelo
