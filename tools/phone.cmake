# Builds for a phone's processor with its compiler and its standard library. What a phone has, and the libraries that the
# game brings along, come from Debian's packages for that processor: tools/phone.sh unpacks them into build/arm64.
set(CMAKE_SYSTEM_NAME Linux)
set(CMAKE_SYSTEM_PROCESSOR aarch64)
get_filename_component(ROOT ${CMAKE_CURRENT_LIST_DIR}/../build/arm64 ABSOLUTE)
set(CMAKE_SYSROOT ${ROOT})
set(CMAKE_C_COMPILER clang-19)
set(CMAKE_CXX_COMPILER clang++-19)
set(CMAKE_C_COMPILER_TARGET aarch64-linux-gnu)
set(CMAKE_CXX_COMPILER_TARGET aarch64-linux-gnu)
# The last option lets ccache keep what was compiled with precompiled headers.
set(CMAKE_CXX_FLAGS_INIT
  "-stdlib++-isystem \"${ROOT}/usr/include/c++/v1\" -isystem \"${ROOT}/usr/include/android\" -isystem \"${ROOT}/usr/include/android/nativehelper\" -Xclang -fno-pch-timestamp")
foreach(kind EXE SHARED MODULE)
  set(CMAKE_${kind}_LINKER_FLAGS_INIT "-fuse-ld=lld -stdlib=libc++")
endforeach()
set(CMAKE_FIND_ROOT_PATH_MODE_PROGRAM NEVER)
foreach(kind LIBRARY INCLUDE PACKAGE)
  set(CMAKE_FIND_ROOT_PATH_MODE_${kind} ONLY)
endforeach()
# pkg-config garbles folders with blanks, quotes or umlauts in their names. So it tells where things lie on the phone, and
# CMakeLists.txt puts this before it.
set(PLATFORM_ROOT ${ROOT})
set(ENV{PKG_CONFIG_LIBDIR} ${ROOT}/usr/lib/aarch64-linux-gnu/pkgconfig:${ROOT}/usr/share/pkgconfig)
set(CMAKE_CROSSCOMPILING_EMULATOR qemu-aarch64 -L ${ROOT})
