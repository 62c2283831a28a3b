#pragma once

#include "RowModel.h"

/// A person or chat to select, as shown by `PeoplePicker` and `PeopleChips`. Lists that show more derive
/// their records from this one.
struct PersonChoice {
    QString key;
    QString name;
    QString subtitle;
    /// The address of the picture.
    QString picture;
    bool showsVynBadge = false;
    /// The heading above the first row with this section.
    QString section;
    bool checked = false;
    /// Whether the selection can be changed, and the reason if it can't.
    bool available = true;
    QString reason;

    bool operator==(const PersonChoice&) const = default;
};
BOOST_DESCRIBE_STRUCT(PersonChoice, (),
                      (key, name, subtitle, picture, showsVynBadge, section, checked, available, reason))
using PeopleRows = RowModel<PersonChoice, &PersonChoice::key>;
