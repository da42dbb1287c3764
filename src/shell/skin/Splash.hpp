#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/display/Assets.hpp"
#include "runtime/display/Node.hpp"

// The brand's first pictures, which are loaded one by one before any other: the logo that covers the start, and the
// textures of the application's background, the splash bar and the login screen.

namespace kelo {

struct ColorId {
    static constexpr std::uint32_t WHITE = 0xFFFFFF, BLACK = 0, DARK_BLUE = 0x0F2845, LIGHT_BLUE = 0x0172A1,
                                   YELLOW = 0xFFC500, NIGHTWHIRL_BLUE = 0x060610, BRISA_RED = 0xD30005;
};

constexpr int LOGO_RISE = 65;  // the logo's distance above the middle, which leaves room for the splash bar

rt::Ref<rt::Node> getSplashBackground(DeviceLayout layout, rt::Size application);  // the logo at its place
void registerSplashTextures(rt::Assets& core, DeviceLayout layout);

}  // namespace kelo
