import QtQuick

/// Opens a sheet whose file is read only then. Both go once it is closed.
Item {
    id: place

    /// The name of the file, without its ending.
    required property string view
    property var values: ({})
    property QtObject sheet: null

    signal aboutToShow
    signal closed

    function begin() {
        sheet = Qt.createComponent(view + ".qml").createObject(parent, values);
        sheet.open();
    }

    Connections {
        target: place.sheet

        function onAboutToShow() {
            place.aboutToShow();
        }

        function onClosed() {
            place.closed();
            place.sheet.destroy();
            place.destroy();
        }
    }
}
