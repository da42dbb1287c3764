#pragma once
#include "runtime/core/Core.hpp"

// Growls are small messages (toasts) at the edge of the screen that disappear by themselves. A growl's mediator is in
// the core from the moment when the growl is added, even while the growl waits for its turn on the screen.

namespace kelo {

class BaseGrowlMediator;

using GrowlVO = rt::Ref<BaseGrowlMediator>;

struct NotesGrowl {
    static constexpr rt::Note<GrowlVO> ADD_TO_DISPLAYLIST{"NotesGrowl::ADD_TO_DISPLAYLIST"};
    static constexpr rt::Note<GrowlVO> REMOVE_FROM_DISPLAYLIST{"NotesGrowl::REMOVE_FROM_DISPLAYLIST"};
    // Removes the growl, whether it is shown or still waiting.
    static constexpr rt::Note<GrowlVO> GROWL_CLOSED{"NotesGrowl::GROWL_CLOSED"};
    static constexpr rt::Note<> ALL_GROWLS_REMOVED{"NotesGrowl::ALL_GROWLS_REMOVED"};
};

class GrowlProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "GrowlProxy";

    void addGrowl(const GrowlVO& growl);
    void removeGrowl(const GrowlVO& growl);
    void removeAllGrowls();
    bool isShowingGrowl() const { return !_active.empty(); }

private:
    std::vector<GrowlVO> _active;
};

// Base of the commands that show a growl.
class AbstractGrowlCommand : public rt::Simple<rt::Notification> {
protected:
    virtual bool isGrowlDisabled() const = 0;
    virtual GrowlVO createGrowlVO(const rt::Notification& request) = 0;  // null: nothing to show

private:
    void run(const rt::Notification& request) final;
};

}  // namespace kelo
