import Vyn

/// An icon by its name, 16 in size unless told otherwise.
IconPicture {
    size: 16
    color: Theme.ink
}
