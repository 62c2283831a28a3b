pragma Singleton
import QtQuick
import Vyn

/// The colours of categories, used for their icons and titles.
QtObject {
    readonly property color neutral: Theme.ink
    readonly property color blue: Theme.dark ? "#409CFF" : "#087EFF"
    readonly property color green: Theme.dark ? "#30D477" : "#008F45"
    readonly property color rose: Theme.dark ? "#FF709E" : "#E13D79"
    readonly property color purple: Theme.dark ? "#A58AFF" : "#8054F5"
    /// The colours of photos, videos, voice messages, files, chat data and local copies in the storage
    /// settings.
    readonly property var storage: Theme.dark ? ["#3D96F0", "#8683F2", "#F0973A", "#2BB0B6", "#9AA0AB", "#C17ADF"] : ["#1175DC", "#5856D6", "#D9730D", "#0E8F96", "#858B96", "#A04CC4"]
}
