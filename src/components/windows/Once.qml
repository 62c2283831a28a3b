import QtQuick

/// A menu, a sheet or a small page that is made each time somebody wants it, and goes when it has closed.
QtObject {
    default property Component view

    function make(place: Item, values: var): QtObject {
        const made = view.createObject(place, values ?? {});
        // It closes, too, when it goes with its place: then there is nothing left to destroy.
        made.closed.connect(() => made.destroy?.());
        return made;
    }
}
