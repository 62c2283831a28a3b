import QtQuick

/// Creates a menu, a sheet or a popover each time it is needed, and deletes it when it has closed.
QtObject {
    default property Component view

    function make(place: Item, values: var): QtObject {
        const made = view.createObject(place, values ?? {});
        // The object also emits `closed` when it is deleted with its parent. It has no `destroy` then.
        made.closed.connect(() => made.destroy?.());
        return made;
    }
}
