find_package(PkgConfig REQUIRED)
find_package(Boost 1.77 REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(ZLIB REQUIRED)
find_package(PNG REQUIRED)
find_package(GIF REQUIRED)
find_package(Freetype REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(SQLiteCpp REQUIRED)

# src/runtime/net/LocalServer.hpp uses internals of cpp-httplib, because the public interface can't disconnect a client
# that sends one byte at a time. Before you allow another version, check that these internals are still the same.
pkg_check_modules(cpp-httplib REQUIRED IMPORTED_TARGET GLOBAL "cpp-httplib>=0.11" "cpp-httplib<0.12")

foreach(package harfbuzz pugixml libcurl libsodium libzip sdl2 SDL2_mixer glesv2 libturbojpeg)
    pkg_check_modules(${package} REQUIRED IMPORTED_TARGET GLOBAL ${package})
endforeach()
