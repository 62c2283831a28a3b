#pragma once

/// A list that keeps its visible content in place.
class KeepsSight {
public:
    /// Call this when a row has grown by `pixels` above its visible part, so that this part doesn't move.
    virtual void keepSight(int pixels) = 0;

protected:
    ~KeepsSight() = default;
};
