import QtQuick

/// A view whose file is read when the view is first wanted: a start pays only for what it shows.
Loader {
    id: place

    /// The name of the file, without its ending.
    required property string view
    /// The view's properties, as they are when it is made.
    property var values: ({})
    property bool wanted: true
    property bool complete: false

    function follow() {
        if (!complete)
            return;
        if (wanted)
            setSource(view + ".qml", Object.assign({ focus: true }, values));
        else
            source = "";
    }

    focus: wanted
    onWantedChanged: follow()
    Component.onCompleted: {
        complete = true;
        follow();
    }
}
