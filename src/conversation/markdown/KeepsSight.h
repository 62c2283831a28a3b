#pragma once

/// A list that holds still what is read in it.
class KeepsSight {
public:
    /// A row has grown by this above what is in sight of it, which stays where it is.
    virtual void keepSight(int pixels) = 0;

protected:
    ~KeepsSight() = default;
};
