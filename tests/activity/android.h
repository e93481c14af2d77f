// What SDL's code for phones takes from the headers of a phone. A surface is what the test gives SDL for one.
#pragma once
#include <jni.h>

#define __android_log_print(...) 0
#define ANativeWindow_fromSurface(java, surface) ((ANativeWindow*)(surface))
#define ANativeWindow_getFormat(window) AHARDWAREBUFFER_FORMAT_R8G8B8A8_UNORM
#define ANativeWindow_getWidth(window) 0
#define ANativeWindow_getHeight(window) 0
#define ANativeWindow_setBuffersGeometry(window, width, height, format)
#define ANativeWindow_release(window)
enum { AHARDWAREBUFFER_FORMAT_R8G8B8A8_UNORM = 1, AHARDWAREBUFFER_FORMAT_R8G8B8X8_UNORM, AHARDWAREBUFFER_FORMAT_R8G8B8_UNORM,
       AHARDWAREBUFFER_FORMAT_R5G6B5_UNORM, AASSET_MODE_UNKNOWN = 0, PROP_VALUE_MAX = 92 };
typedef struct ANativeWindow ANativeWindow;
typedef struct AAssetManager AAssetManager;
typedef struct AAsset AAsset;
typedef struct AConfiguration AConfiguration;
