#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "assetc/Files.hpp"

namespace assetc {

// Gives each test a folder of its own, which is removed afterwards.
class FolderTest : public testing::Test {
protected:
    FolderTest() {
        std::string name = testing::TempDir() + "assetc-XXXXXX";
        folder = mkdtemp(name.data());
    }
    ~FolderTest() override { std::filesystem::remove_all(folder); }

    std::filesystem::path write(const std::string& name, const std::string& content) {
        writeFile(folder / name, content);
        return folder / name;
    }

    std::filesystem::path folder;
};

// The message of the fault that the action throws, without the path of the folder. Empty if it throws none.
template <typename Action>
std::string faultOf(Action action) {
    try {
        action();
    } catch (const std::exception& error) {
        const std::string line = error.what();
        return line.substr(line.rfind('/') + 1);
    }
    return {};
}

}  // namespace assetc
