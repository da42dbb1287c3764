#pragma once
#include "runtime/core/Core.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

enum class LoginPlatformType;

// A bubble above a button of the toolbar, with what the player can do with friends.
class GetSocialPanel final : public BaseComponent, public Skinned {
public:
    GetSocialPanel(const CompatibleAssetsManager& assets, LoginPlatformType login, bool canMail = true)
        : BaseComponent(assets), _login(login), _canMail(canMail) {}
    void init() override;
    void pointAt(const rt::Rect& target, const rt::Rect& stage);  // both in the parent's coordinates

    rt::Signal<rt::Notification> sigChosen;

    FontStyle headerStyle, infoStyle;
    ButtonStyle defaultButtonStyle, coinButtonStyle;
    double panelScale = 1;
    int edgeMargin = 0;

private:
    struct Entry {
        std::string icon, label;
        rt::Notification action;
    };
    using Row = std::vector<Entry>;
    std::vector<Row> rows() const;
    double addRow(const Row& row, double y);

    const LoginPlatformType _login;
    const bool _canMail;
    rt::Ref<rt::Image> _arrow;
};

void bindSocialPanel(rt::Core& core);

}  // namespace kelo
