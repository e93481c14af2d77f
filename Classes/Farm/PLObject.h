// The model of everything that stands on a farm: a client id, a catalogue key and a cell. The anchor cell is
// the corner of the footprint with the largest x and y. Relies on the catalogue for size and type.
#pragma once

#include "PLTypes.h"
#include "PLRecord.h"

#include <string>

class VGObject;
class WTMap;

class PLObject : public PLRecord {
public:
    PLObject() = default;
    explicit PLObject(pl_kObjectType kind) : kind_(kind) {}
    PLObject(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind);

    // Reads a saved record; false at the first field that is missing.
    virtual bool populate(const WTMap* map);
    // The record for the saved game; the caller owns it.
    WTMap* getMapR() const override;
    virtual WTMap* getLogMapR() const;
    // JSON text without the closing brace: subclasses append theirs and close it.
    virtual std::string getAsJSON() const;

    virtual GridSize getSize() const;                  // by the stored kind
    virtual GridPoint getLocation() const { return location_; }
    virtual void setLocation(GridPoint location) { location_ = location; }
    virtual pl_kObjectType getObjectType() const;      // the catalogue's type, not the stored kind
    virtual pl_kObjectOrientation getOrientation() const { return kOrientation0; }
    virtual void setOrientation(pl_kObjectOrientation) {}
    virtual std::string getImagesPath(pl_kObjectOrientation orientation) const;

    const std::string& getClientId() const { return cid_; }
    const std::string& getStoreKey() const { return metaId_; }
    void setObjectType(pl_kObjectType kind) { kind_ = kind; }
    pl_kObjectType getStoredKind() const { return kind_; }
    VGObject* getVGObject() const;                     // null when the catalogue has no such key

protected:
    std::string cid_, metaId_;
    GridPoint location_;
    mutable std::string imagesPath_;
    pl_kObjectType kind_ = kObjectNone;
};
