/*
 * A dying texture reports its handle if that belongs to the current context.
 */
#include "engine/draw/Texture.h"

std::function<void(unsigned)> Texture::onGone;
int Texture::context = 0;

Texture::~Texture() {
    if (handle && handleContext == context && onGone) onGone(handle);
}
