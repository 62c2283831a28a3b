#pragma once

/// A list that keeps its visible content in place.
class ScrollAnchor {
public:
    /// Call this when a row has grown by `pixels` above its visible part, so that this part doesn't move.
    virtual void keepAnchored(int pixels) = 0;

protected:
    ~ScrollAnchor() = default;
};
