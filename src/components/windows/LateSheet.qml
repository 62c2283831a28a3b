import QtQuick

/// Opens a sheet or a popover whose file is read only then. Both go once it is closed.
Item {
    id: place

    /// The name of the file, without its ending.
    required property string view
    /// As in a `LateView`.
    property alias values: ties.values
    property alias handlers: ties.handlers
    property QtObject sheet: null

    signal closed

    function begin() {
        make().open();
    }

    /// For whoever opens it in another way.
    function make(): QtObject {
        ties.given = values;
        sheet = Qt.createComponent(view + ".qml").createObject(parent, values);
        return sheet;
    }

    LateTies {
        id: ties

        item: place.sheet
    }

    Connections {
        target: place.sheet

        function onClosed() {
            // It goes before what it shows.
            place.sheet.destroy();
            place.destroy();
            place.closed();
        }
    }
}
