#pragma once
#include <memory>

#include "runtime/app/Window.hpp"

namespace rt {

// The window that SDL opens, or one that needs no display.
class DesktopWindow final : public Window {
public:
    struct Look {
        std::string title = {};
        Size size;               // smaller, in the same shape, where the screen has no room for it
        bool offscreen = false;  // needs no display
    };
    explicit DesktopWindow(const Look& look);  // throws when the system gives none
    ~DesktopWindow() override;

    Size size() const override;
    void present() override;
    int bufferAge() const override;
    void open() { _isOpening = true; }  // with the next frame; until then nobody sees it
    void minimise();
    int connection()
        const;  // to the system: a file that can be read when there are events; -1: there is none
    void setCursor(Cursor cursor) override;
    void startTextInput(const Rect& field) override;
    void stopTextInput() override;

private:
    struct Handles;
    std::unique_ptr<Handles> _handles;
    bool _isOpening = false;
    Id _composing = 0;  // reads events while input methods may send some
};

}  // namespace rt
