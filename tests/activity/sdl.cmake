# Builds SDL for this machine with the windows, pauses and fingers that it has on a phone: tools/phone.sh gives SDL's own
# project this file, and leaves its sources as they are.
foreach(part RENDER JOYSTICK HAPTIC HIDAPI SENSOR STATIC TEST X11 WAYLAND KMSDRM RPI VIVANTE VULKAN OPENGL OFFSCREEN DBUS IBUS
             ALSA JACK ESD PIPEWIRE PULSEAUDIO ARTS NAS SNDIO OSS LIBSAMPLERATE)
  set(SDL_${part} OFF CACHE BOOL "")
endforeach()

# What it would ask a phone's files, settings and game pads stays open, for the game doesn't want to know.
set(HAVE_NO_UNDEFINED OFF CACHE BOOL "")

# Its copies of headers go through a shell, which stumbles over a bracket or a quote in a folder's name. CMake keeps its own
# command under the name with the underscore.
macro(add_custom_command)
  _add_custom_command(${ARGV} VERBATIM)
endmacro()

function(add_phone)
  # Of the phone's own headers SDL wants little, and android.h has all of it.
  foreach(name android/log android/native_window android/native_window_jni android/configuration android/asset_manager_jni
               sys/system_properties)
    file(WRITE ${CMAKE_BINARY_DIR}/phone/${name}.h "#include \"${CMAKE_CURRENT_FUNCTION_LIST_DIR}/android.h\"\n")
  endforeach()
  set(android ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/../../build/arm64/usr/include/android)
  target_include_directories(SDL2 PRIVATE ${CMAKE_BINARY_DIR}/phone ${android} ${android}/nativehelper)      # Debian 13, and 12
  # What stays open is declared nowhere either, which GCC 14 takes for errors.
  target_compile_options(SDL2 PRIVATE -w -Wno-implicit-function-declaration -Wno-int-conversion)
  target_compile_definitions(SDL2 PRIVATE SDL_VIDEO_DRIVER_ANDROID=1)
  # In SDL's other files this word would bring along a phone's sound, files and threads.
  file(GLOB sources src/core/android/*.c src/video/android/*.c)
  set_source_files_properties(${sources} PROPERTIES COMPILE_DEFINITIONS __ANDROID__)
  target_sources(SDL2 PRIVATE ${sources})
endfunction()
cmake_language(DEFER CALL add_phone)
