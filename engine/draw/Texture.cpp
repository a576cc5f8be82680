#include "engine/draw/Texture.h"

#include <algorithm>

std::function<void(unsigned)> Texture::onGone;
int Texture::context = 0;

Texture::Texture(int width, int height) : m_image(width, 0), m_height(height), m_isPage(true) {
    m_image.pixels.reserve(static_cast<std::size_t>(width) * height);
}

Texture::~Texture() {
    if (handle && handleContext == context && onGone) onGone(handle);
}

void Texture::write(int x, int y, const Image& part) {
    const int end = y + part.height;
    m_image.height = std::max(m_image.height, end);
    m_image.pixels.resize(static_cast<std::size_t>(m_image.width) * m_image.height);
    for (int row = 0; row < part.height; ++row)
        std::copy_n(&part.pixels[static_cast<std::size_t>(row) * part.width], part.width,
                    &m_image.at(x, y + row));
    changedFrom = changedFrom < changedTo ? std::min(changedFrom, y) : y;
    changedTo = std::max(changedTo, end);
}
