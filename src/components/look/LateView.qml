import QtQuick

/// A view whose file is read when the view is first wanted: a start pays only for what it shows.
Loader {
    id: place

    /// The name of the file, without its ending.
    required property string view
    /// The view's properties. What changes here changes there.
    property alias values: ties.values
    /// What the view's signals do, by their names.
    property alias handlers: ties.handlers
    property bool wanted: true
    property bool complete: false

    function follow() {
        if (!complete)
            return;
        ties.given = values;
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

    LateTies {
        id: ties

        item: place.item
    }
}
