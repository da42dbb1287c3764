// The app as a program.

#include <iostream>

#include "desktop/Desktop.hpp"
#include "main/Start.hpp"

int main(int count, char** arguments) {
    kelo::Desktop::Options options;
    std::string link;
    bool isDebug = false;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        if (argument == "--tablet") {
            options.device = rt::DeviceProfile::TABLET;
        } else if (argument == "--long-phone") {
            options.device = rt::DeviceProfile::LONG_PHONE;
        } else if (argument == "--second") {
            options.isSecond = true;
        } else if (argument == "--debug") {
            isDebug = true;
        } else if (argument.starts_with("-")) {
            std::cerr << "rivire: there is no option " << argument << "; ./run --help tells them\n";
            return 2;
        } else {
            link = argument;
        }
    }
    try {
        kelo::Desktop desktop(options);
        if (!link.empty()) desktop.extensions.tools->launched = rt::Value::map({{"launchUri", link}});
        return kelo::runApp(desktop, isDebug);
    } catch (const std::exception& error) {
        std::cerr << "rivire: " << error.what() << "\n";
        return 1;
    }
}
