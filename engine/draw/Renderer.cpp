/*
 * Paints canvases with OpenGL ES 2, onto the screen or into memory. Both ways lead through
 * paint(): send() uploads the vertices and the tiles not yet there, then paintPart() clears one
 * box of pixels after another and draws the batches that reach into it. prepare() sets the state
 * for a batch and drawQuads() draws it. Textures and tiles remember the context they were last
 * sent in and compare it with Texture::context, so raising that count makes them all be sent anew.
 */
#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <bit>
#include <cstddef>
#include <numeric>
#include <string_view>

#include "engine/core/Log.h"

namespace {

constexpr int QuadsPerCall = 65536 / 4;  // As far as 16-bit indices reach.
// FragmentSources has the same order, and prepare() casts a batch's shade to these numbers, so
// none of them can be changed alone.
enum ProgramKind { Normal, Grey, White, Mask, ProgramCount };

const char* const VertexSource = R"(
attribute vec2 place;
attribute vec2 texturePlace;
attribute vec4 color;
attribute float textureSlot;
uniform vec4 toClip;
varying vec2 uv;
varying vec4 tint;
varying float slot;
void main() {
    slot = textureSlot;
    uv = texturePlace;
    tint = color;
    gl_Position = vec4(place * toClip.xy + toClip.zw, 0.0, 1.0);
})";

// A large texture has more pixels than the usual precision of phones can tell apart.
const char* const FragmentHead = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
varying highp vec2 uv;
#else
varying mediump vec2 uv;
#endif
precision mediump float;
varying vec4 tint;
varying float slot;
)";

// Mask discards pixels at or below the threshold, since a discarded pixel leaves the stencil
// untouched. White takes only the alpha from the texture, the colour from the tint.
const char* const FragmentSources[ProgramCount] = {
    "void main() { gl_FragColor = texel() * tint; }",
    "void main() { vec4 c = texel() * tint;"
    " gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a); }",
    "void main() { gl_FragColor = texel().a * tint; }",
    "uniform float threshold;\n"
    "void main() { vec4 c = texel() * tint; if (c.a <= threshold) discard; gl_FragColor = c; }",
};

// A sampler can't be indexed by what varies.
std::string texelSource(int textures) {
    std::string source = "uniform sampler2D images[" + std::to_string(textures) + "];\nvec4 texel() {\n";
    // For three textures: above 1.5 images[2], above 0.5 images[1], else images[0]. The halves
    // allow for slots that interpolation puts slightly off.
    for (int slot = textures - 1; slot > 0; --slot)
        source += "if (slot > " + std::to_string(slot - 1) + ".5) return texture2D(images[" +
                  std::to_string(slot) + "], uv);\n";
    return source + "return texture2D(images[0], uv);\n}\n";
}

GLuint compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char reason[512] = {};
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        logError("A shader can't be compiled: %s", reason);
    }
    return shader;
}

std::vector<GLuint> textures;  // All that the context holds.

// Binds the texture to the active unit. In a context where it has no handle yet it gets one, with
// room for its pixels but nothing defined in them; sendTile() fills that tile by tile.
void bind(const Texture& texture) {
    const bool isNew = std::exchange(texture.handleContext, Texture::context) != Texture::context;
    if (isNew) {
        glGenTextures(1, &texture.handle);
        textures.push_back(texture.handle);
    }
    glBindTexture(GL_TEXTURE_2D, texture.handle);
    if (!isNew) return;
    // OpenGL ES 2 samples sizes that aren't powers of two only with clamped edges and without
    // mipmaps, which the default filter would want.
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, texture.width(), texture.height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 nullptr);
}

// Repeats the outermost pixels on each side, so that linear filtering at a tile's edge doesn't mix
// in its neighbour on the page. With a frame of 1, a picture of 10 × 6 becomes 12 × 8. Needs at
// least one pixel.
Image framed(const Image& image, int frame) {
    Image out(image.width + 2 * frame, image.height + 2 * frame);
    for (int y = 0; y < out.height; ++y) {
        const std::uint32_t* row =
            &image.pixels[static_cast<std::size_t>(std::clamp(y - frame, 0, image.height - 1)) * image.width];
        std::uint32_t* place = std::fill_n(&out.at(0, y), frame, row[0]);
        std::fill_n(std::copy_n(row, image.width, place), frame, row[image.width - 1]);
    }
    return out;
}

void cutOut(const PixelBox& box) { glScissor(box.left, box.bottom, box.width(), box.height()); }

// A tile's place on a page is that of its own pixels. The frame lies around them, so the upload
// starts that much before it.
void sendTile(Tile& tile) {
    const int frame = tile.texture().isPage() ? Atlas::Frame : 0;
    const Image image = frame ? framed(tile.takeImage(), frame) : tile.takeImage();
    bind(tile.texture());
    glTexSubImage2D(GL_TEXTURE_2D, 0, tile.x() - frame, tile.y() - frame, image.width, image.height, GL_RGBA,
                    GL_UNSIGNED_BYTE, image.pixels.data());
}

}  // namespace

struct Renderer::Program {
    Program(const char* body, int textures);

    GLuint id = glCreateProgram();
    GLint toClip;
    GLint threshold;
};

Renderer::Program::Program(const char* body, int textures) {
    const GLuint vertex = compile(GL_VERTEX_SHADER, VertexSource);
    const GLuint fragment = compile(GL_FRAGMENT_SHADER, FragmentHead + texelSource(textures) + body);
    glAttachShader(id, vertex);
    glAttachShader(id, fragment);
    // Locations take effect only when linking, so they are bound before it. drawQuads() uses the
    // same numbers.
    GLuint attribute = 0;
    for (const char* name : {"place", "texturePlace", "color", "textureSlot"})
        glBindAttribLocation(id, attribute++, name);
    glLinkProgram(id);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    toClip = glGetUniformLocation(id, "toClip");
    threshold = glGetUniformLocation(id, "threshold");
    GLint units[Batch::MostTextures];
    std::iota(units, units + textures, 0);
    glUseProgram(id);
    glUniform1iv(glGetUniformLocation(id, "images"), textures, units);
}

Renderer::Renderer() {
    makePrograms();
    // Handles are only noted here; the next send() deletes them. The function holds this renderer,
    // so the destructor has to take it away.
    Texture::onGone = [this](unsigned handle) { m_gone.push_back(handle); };
}

// An app may play its next game in the same context.
Renderer::~Renderer() {
    Texture::onGone = nullptr;
    // Textures and tiles that live on now count as not sent. Handles still waiting in m_gone are
    // in `textures` too, and go with the rest.
    ++Texture::context;
    glDeleteTextures(static_cast<GLsizei>(textures.size()), textures.data());
    textures.clear();
    for (const GLuint buffer : {m_vertexBuffer, m_indexBuffer}) glDeleteBuffers(1, &buffer);
    for (const Program& program : m_programs) glDeleteProgram(program.id);
}

void Renderer::makePrograms() {
    m_programs.clear();
    // Programs stand in groups of ProgramCount, for 1, 2, 4 and so on textures; prepare() relies
    // on this order.
    for (int textures = 1; textures <= Batch::MostTextures; textures *= 2)
        for (const char* body : FragmentSources) m_programs.emplace_back(body, textures);

    std::vector<GLushort> indices;
    indices.reserve(QuadsPerCall * 6);
    // Two triangles share an edge: quad 1 gets 4, 5, 6 and 6, 5, 7. This holds for every canvas,
    // so it is sent once a context.
    for (int i = 0; i < QuadsPerCall; ++i)
        for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<GLushort>(i * 4 + corner));
    glGenBuffers(1, &m_vertexBuffer);
    glGenBuffers(1, &m_indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(GLushort)),
                 indices.data(), GL_STATIC_DRAW);
}

// The old handles died with their context. Deleting them now could hit new objects with the same
// numbers, so they are just forgotten.
void Renderer::restore() {
    ++Texture::context;
    m_gone.clear();
    textures.clear();
    makePrograms();
}

bool Renderer::isSoftware() const {
    const std::string_view device = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return device.starts_with("llvmpipe") || device.starts_with("softpipe");
}

void Renderer::draw(const Canvas& canvas, Size frame, float scale) {
    const Raster raster(canvas, frame, scale);
    paint(canvas, raster, {raster.whole()}, true);
}

void Renderer::draw(const Canvas& canvas, const Raster& raster, const std::vector<PixelBox>& parts) {
    paint(canvas, raster, parts, true);
}

void Renderer::paint(const Canvas& canvas, const Raster& raster, const std::vector<PixelBox>& parts,
                     bool keepAlpha) {
    send(canvas);
    // One box for each four vertices, in the canvas's order, so that a batch's firstQuad counts
    // here too. They serve all the parts.
    m_quadBoxes.clear();
    for (auto corners = canvas.vertices().begin(); corners != canvas.vertices().end(); corners += 4)
        m_quadBoxes.push_back(raster.box(&*corners));

    glViewport(0, 0, raster.whole().width(), raster.whole().height());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // On the screen alpha is cleared to 1 and no batch writes it; in memory it starts at 0 and
    // gathers what is drawn.
    glClearColor(0, 0, 0, keepAlpha ? 1 : 0);
    glClearStencil(0);
    glStencilMask(0xff);
    for (GLuint attribute : {0u, 1u, 2u, 3u}) glEnableVertexAttribArray(attribute);
    m_drawCalls = 0;
    for (const PixelBox& part : parts) paintPart(canvas, raster, part, keepAlpha);
}

// Hands over what the graphics side doesn't have yet.
void Renderer::send(const Canvas& canvas) {
    // Done before anything new is made: OpenGL may give a deleted handle out again, and erasing it
    // later would strike out its new owner.
    if (!m_gone.empty()) {
        glDeleteTextures(static_cast<GLsizei>(m_gone.size()), m_gone.data());
        for (const unsigned handle : m_gone) std::erase(textures, handle);
        m_gone.clear();
    }
    for (const Ref<Tile>& tile : canvas.tiles())
        if (std::exchange(tile->sentContext, Texture::context) != Texture::context) sendTile(*tile);

    glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(canvas.vertices().size() * sizeof(Vertex)),
                 canvas.vertices().data(), GL_STREAM_DRAW);
}

void Renderer::paintPart(const Canvas& canvas, const Raster& raster, const PixelBox& part, bool keepAlpha) {
    cutOut(part);
    // A mask batch may have switched the colours off, and clearing obeys the colour mask as well
    // as the scissor.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    for (const Batch& batch : canvas.batches()) {
        const PixelBox seen = batch.scissored ? raster.box(batch.scissor).intersection(part) : part;
        const auto isSeen = [&seen](const PixelBox& box) { return !box.intersection(seen).isEmpty(); };
        // Only the ends are trimmed. Of quads 10 to 19, with 13 the first to be seen and 16 the
        // last, 13 to 16 are drawn, even those between that aren't seen. An empty `seen` leaves
        // none.
        int first = batch.firstQuad, end = first + batch.quadCount;
        while (first < end && !isSeen(m_quadBoxes[first])) ++first;
        while (first < end && !isSeen(m_quadBoxes[end - 1])) --end;
        if (first == end) continue;
        cutOut(seen);
        prepare(batch, raster, keepAlpha);
        drawQuads(first, end - first);
    }
}

void Renderer::prepare(const Batch& batch, const Raster& raster, bool keepAlpha) {
    const bool masking = batch.mask != Batch::Mask::Off;
    // Rounds up to a group of makePrograms(): 1 texture gives 0, 2 give 1, 3 and 4 give 2. So with
    // 3 textures the programs from 2 * 4 = 8 on are used.
    const int size = std::bit_width(static_cast<unsigned>(batch.textureCount - 1));
    const Program& program =
        m_programs[size * ProgramCount + (masking ? Mask : static_cast<int>(batch.shade))];
    glUseProgram(program.id);
    // Maps points to -1 … 1. With 800 pixels, a scale of 2 and the middle at 200, toX is 0.005 and
    // the shift -1: x = 0 lands on -1, x = 400 on 1.
    const float toX = 2 * raster.scale / raster.frame.width, toY = 2 * raster.scale / raster.frame.height;
    glUniform4f(program.toClip, toX, toY, -toX * raster.middle.x, -toY * raster.middle.y);
    if (masking) glUniform1f(program.threshold, batch.threshold / 255.f);
    for (int slot = batch.textureCount - 1; slot >= 0; --slot) {
        glActiveTexture(GL_TEXTURE0 + slot);
        bind(*batch.textures[slot]);
    }
    glBlendFunc(static_cast<GLenum>(batch.blend.source), static_cast<GLenum>(batch.blend.destination));

    const GLboolean colors = masking ? GL_FALSE : GL_TRUE;
    glColorMask(colors, colors, colors, masking || keepAlpha ? GL_FALSE : GL_TRUE);
    // The stencil counts the masks over a pixel. One at depth 0 raises 0 to 1, one inside it at
    // depth 1 raises 1 to 2, and what is drawn at depth 2 shows only where both cover. As only
    // pixels equal to the depth change, overlapping quads of a mask count once. Taking a mask back
    // needs the depth it had raised the pixels to.
    if (masking || batch.depth > 0) {
        glEnable(GL_STENCIL_TEST);
        glStencilFunc(GL_EQUAL, batch.depth, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP,
                    !masking                           ? GL_KEEP
                    : batch.mask == Batch::Mask::Write ? GL_INCR
                                                       : GL_DECR);
    } else {
        glDisable(GL_STENCIL_TEST);
    }
}

// The 16-bit indices start at 0 in each call, so the attribute pointers move to its first quad
// instead. 20000 quads make two calls, of 16384 and 3616.
void Renderer::drawQuads(int first, int count) {
    for (; count > 0; first += QuadsPerCall, count -= QuadsPerCall) {
        const std::size_t start = static_cast<std::size_t>(first) * 4 * sizeof(Vertex);
        const auto at = [start](std::size_t offset) { return reinterpret_cast<const void*>(start + offset); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
        glVertexAttribPointer(3, 1, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, slot)));
        glDrawElements(GL_TRIANGLES, std::min(QuadsPerCall, count) * 6, GL_UNSIGNED_SHORT, nullptr);
        ++m_drawCalls;
    }
}

// Reads the framebuffer that is bound, so picture() can use it too. OpenGL gives the lowest row
// first, an Image begins with the top one.
Image Renderer::screen(Size frame) const {
    Image upsideDown(static_cast<int>(frame.width), static_cast<int>(frame.height));
    glReadPixels(0, 0, upsideDown.width, upsideDown.height, GL_RGBA, GL_UNSIGNED_BYTE,
                 upsideDown.pixels.data());
    Image image(upsideDown.width, upsideDown.height);
    for (int y = 0; y < image.height; ++y)
        std::copy_n(&upsideDown.at(0, image.height - 1 - y), image.width, &image.at(0, y));
    return image;
}

// Paints into a framebuffer of its own, with a stencil for the masks. Part of a pixel takes a
// whole one: 10.5 points at scale 1 need 11. An empty area or an incomplete framebuffer gives an
// empty image.
Image Renderer::picture(const Canvas& canvas, float scale) {
    const Size frame{std::ceil(canvas.area().width * scale), std::ceil(canvas.area().height * scale)};
    if (frame.width < 1 || frame.height < 1) return {};
    GLint screen = 0;
    GLuint target = 0, color = 0, stencil = 0;
    // The screen's framebuffer isn't 0 on every platform, so the one bound now is remembered and
    // bound again below.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &screen);
    glGenFramebuffers(1, &target);
    glGenTextures(1, &color);
    glGenRenderbuffers(1, &stencil);
    glBindTexture(GL_TEXTURE_2D, color);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, static_cast<GLsizei>(frame.width),
                 static_cast<GLsizei>(frame.height), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, static_cast<GLsizei>(frame.width),
                          static_cast<GLsizei>(frame.height));
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
    Image image;
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) {
        const Raster raster(canvas, frame, scale);
        paint(canvas, raster, {raster.whole()}, false);
        image = this->screen(frame);
    } else {
        logError("No picture of %g × %g can be drawn into memory", frame.width, frame.height);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(screen));
    glDeleteFramebuffers(1, &target);
    glDeleteRenderbuffers(1, &stencil);
    glDeleteTextures(1, &color);
    return image;
}
