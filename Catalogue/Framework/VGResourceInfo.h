// One resource of a catalogue node: its picture (kind 1) or its folder (kind 2).
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class VGResourceInfo : public WTObject {
public:
    explicit VGResourceInfo(std::string_view entry)
        : id_(static_cast<short>(VGUtil::getIntField(entry))), version_(VGUtil::getIntField(entry)),
          local_(VGUtil::getIntField(entry) != 0), extension_(VGUtil::getIntField(entry)) {}
    short getID() const { return id_; }
    int getVersion() const { return version_; }
    bool isLocal() const { return local_; }
    int getExtension() const { return extension_; }   // 1 a file, 2 a zip archive

private:
    short id_;
    int version_;
    bool local_;
    int extension_;
};
