#include "engine/draw/Texture.h"

#include <algorithm>

std::function<void(unsigned)> Texture::onGone;
int Texture::context = 0;

Texture::~Texture() {
    if (handle && handleContext == context && onGone) onGone(handle);
}

void Texture::write(int x, int y, const Image& part) {
    for (int row = 0; row < part.height; ++row)
        std::copy_n(&part.pixels[static_cast<std::size_t>(row) * part.width], part.width,
                    &m_image.at(x, y + row));
    touch(y, y + part.height);
}

void Texture::touch(int from, int to) {
    const bool clean = changedFrom >= changedTo;
    changedFrom = clean ? from : std::min(changedFrom, from);
    changedTo = clean ? to : std::max(changedTo, to);
}
