# How vcpkg builds the libraries for a phone. It knows the processor by this file's name.
set(VCPKG_TARGET_ARCHITECTURE arm64)
set(VCPKG_CMAKE_SYSTEM_NAME Android)
set(VCPKG_CMAKE_SYSTEM_VERSION 28)
set(VCPKG_MAKE_BUILD_TRIPLET --host=aarch64-linux-android)
set(VCPKG_CMAKE_CONFIGURE_OPTIONS -DANDROID_ABI=arm64-v8a)
set(VCPKG_BUILD_TYPE release)
set(VCPKG_CRT_LINKAGE dynamic)
# They become part of the game's. Only SDL stays a library of its own, for Java loads it too, and it has a JNI_OnLoad.
set(VCPKG_LIBRARY_LINKAGE static)
if(PORT STREQUAL "sdl2")
  set(VCPKG_LIBRARY_LINKAGE dynamic)
endif()
set(VCPKG_LINKER_FLAGS -Wl,-z,max-page-size=16384)
