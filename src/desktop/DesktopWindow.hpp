#pragma once
#include <memory>

#include "runtime/app/Window.hpp"

namespace rt {

// A window of SDL. An offscreen one needs no display.
class DesktopWindow final : public Window {
public:
    struct Look {
        std::string title = {};
        Size size;  // is scaled down if the screen is too small
        bool offscreen = false;
    };
    explicit DesktopWindow(const Look& look);  // throws when no window can be opened
    ~DesktopWindow() override;

    Size size() const override;
    void present() override;
    int bufferAge() const override;
    void open() { _isOpening = true; }  // shows the window with the next frame
    void minimise();
    int connection() const;  // a file descriptor with data to read when there are events, or -1
    void setCursor(Cursor cursor) override;
    void startTextInput(const Rect& field) override;
    void stopTextInput() override;

private:
    struct Handles;
    std::unique_ptr<Handles> _handles;
    bool _isOpening = false;
    Id _composing = 0;  // a timer that wakes the loop to read the events of input methods
};

}  // namespace rt
