#pragma once

#include "RowModel.h"

/// Somebody to choose, as `PeoplePicker` and `PeopleChips` show them. Lists whose rows show more derive
/// theirs from it.
struct PersonChoice {
    QString key;
    QString name;
    QString subtitle;
    /// The address of the picture.
    QString picture;
    bool showsVynBadge = false;
    /// The heading above the first of those that share it.
    QString section;
    bool checked = false;
    /// Whether the choice can be changed, and why not.
    bool available = true;
    QString reason;

    bool operator==(const PersonChoice&) const = default;
};
BOOST_DESCRIBE_STRUCT(PersonChoice, (),
                      (key, name, subtitle, picture, showsVynBadge, section, checked, available, reason))
using PeopleRows = RowModel<PersonChoice, &PersonChoice::key>;
