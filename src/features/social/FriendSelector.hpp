#pragma once
#include <set>

#include "runtime/display/ListView.hpp"
#include "runtime/display/TextInput.hpp"
#include "services/platform/PlatformAPI.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/screen/CommonControls.hpp"

// A pop-up in which the player chooses friends, for a gift or an invitation.

namespace kelo {

using Friends = std::vector<Ref<Q9PlatformFriendVO>>;

struct ChosenFriends {
    std::string viralTag;  // tells analysts from where the friends were chosen
    Friends friends;
};

struct FriendSelectorSetupVO {
    std::string title, buttonText, instructionsText;
    std::string viralTag;
    Friends friends;
    Friends allFriends = {};            // shown when the filter is off; if empty, there is no filter
    std::string filterTitle = {};       // the label of the filter's switch
    std::set<std::string> exclusion{};  // ids of friends who have already been sent one
    Friends preselected = {};
    unsigned maxNumber = 0;  // 0 for practically no limit
};

class SelectedFriendsModel : public rt::Object {
public:
    SelectedFriendsModel(unsigned maximum, std::set<std::string> exclusion, const Friends& preselected);

    // Beyond the maximum, the friend who was chosen first is removed.
    void add(const Ref<Q9PlatformFriendVO>& chosen);
    void remove(const Q9PlatformFriendVO& known);
    void addAll(const Friends& friends);  // up to the maximum
    void removeAll();

    bool contains(const Q9PlatformFriendVO& known) const { return _ids.contains(known.platformProfileId); }
    bool isExcluded(const Q9PlatformFriendVO& known) const {
        return _exclusion.contains(known.platformProfileId);
    }
    const Friends& users() const { return _users; }  // in the order in which they were chosen
    unsigned count() const { return unsigned(_users.size()); }
    bool isFull() const { return count() >= _maximum; }

    rt::Signal<> sigChanged;

private:
    bool take(const Ref<Q9PlatformFriendVO>& chosen);

    const unsigned _maximum;
    const std::set<std::string> _exclusion;
    Friends _users;
    std::set<std::string> _ids;
};

// A friend in the list. Its sizes come from the skin; the list scales the whole cell.
class SingleItemFriendSelector final : public BaseComponent, public Skinned {
public:
    SingleItemFriendSelector(const CompatibleAssetsManager& assets, Ref<SelectedFriendsModel> model)
        : BaseComponent(assets), _model(std::move(model)) {}
    void init() override;
    void setData(const Ref<Q9PlatformFriendVO>& shown);  // null leaves the cell empty
    void toggle();

    std::uint32_t INACTIVE_COLOUR = 0, SELECTED_COLOUR = 0, SELECTED_EDGE_COLOUR = 0, LINE_COLOUR = 0;
    FontStyle nameTextStyle, sentTextStyle;
    int cellWidth = 0;

private:
    void show();

    const Ref<SelectedFriendsModel> _model;
    Ref<Q9PlatformFriendVO> _friend;
    Ref<TiledComponent> _edge, _plate;
    Ref<class Portrait> _portrait;
    Ref<rt::Text> _name, _sent;
    Ref<rt::Image> _mark;
};

class MultiFriendSelectorOverlayView final : public BaseSlotsOverlayView {
public:
    MultiFriendSelectorOverlayView(const CompatibleAssetsManager& assets, FriendSelectorSetupVO setup);
    void init() override;
    ChosenFriends chosen() const { return {_setup.viralTag, _model->users()}; }

    FontStyle bodyStyle, numberStyle, filterStyle, footerStyle, disclaimerStyle, searchFieldStyle;
    ButtonStyle selectAllButtonStyle;
    rt::Rect searchArea, listArea, counterArea, instructionsArea;
    rt::Point switchPosition, selectAllPosition, sendPosition;
    double rowScale = 1;

private:
    Ref<rt::Container> createBackground() override;
    Ref<CompatibleButton> createActionButton() override;
    void addSearch();
    void addFilter();
    void addList();
    void addFooter();
    void filter();
    void changed();
    void selectOrRemoveAll();
    const Friends& mode() const { return _isFiltered ? _setup.friends : _setup.allFriends; }
    bool hasAll() const;

    const FriendSelectorSetupVO _setup;
    const Ref<SelectedFriendsModel> _model;
    bool _isFiltered = true, _offersToRemove = false;
    unsigned _lastCount = 0;
    Friends _shown;

    Ref<rt::TextInput> _search;
    Ref<CompatibleButton> _clear, _selectAll;
    Ref<rt::ListView> _list;
    Ref<rt::Text> _counter;
};

class MultiFriendSelectorOverlayMediator : public BaseSlotsOverlayMediator {
public:
    static constexpr const char* NAME = "NewMultiFriendSelectorOverlayMediator";
    explicit MultiFriendSelectorOverlayMediator(const Ref<MultiFriendSelectorOverlayView>& view)
        : BaseSlotsOverlayMediator(NAME, view), _view(*view) {}

private:
    virtual void sendTo(const ChosenFriends& chosen) = 0;
    void onSigAction() override;

    MultiFriendSelectorOverlayView& _view;
};

}  // namespace kelo
