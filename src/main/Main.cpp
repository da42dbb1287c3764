// rivire [--tablet] [ADDRESS]: the app. The address is the link that opened it.

#include <cstring>
#include <iostream>

#include "machine/Machine.hpp"
#include "main/Start.hpp"

int main(int count, char** arguments) {
    kelo::Machine::Options options;
    std::string link;
    for (int i = 1; i < count; ++i)
        if (!std::strcmp(arguments[i], "--tablet"))
            options.device = rt::DeviceProfile::TABLET;
        else
            link = arguments[i];
    try {
        kelo::Machine machine(options);
        if (!link.empty()) machine.extensions.tools->launched = rt::Value::map({{"launchUri", link}});
        return kelo::runApp(machine);
    } catch (const std::exception& error) {
        std::cerr << "rivire: " << error.what() << "\n";
        return 1;
    }
}
