// A place for shaders of the game's own; the engine's are enough so far.
#pragma once

class PLCustomShaderLoader {
public:
    static void loadShader() {}
};
