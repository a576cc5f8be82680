// A screen for the tests' shells: a context that no view has to give, and what was drawn into it.
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <jni.h>

#include <vector>

// Replaces the context of an earlier call, if there was one, by a new one with a pixel buffer of
// the given size, and makes it current on the calling thread. GL calls such as those in show and
// pixels need that thread.
extern "C" JNIEXPORT jboolean JNICALL Java_com_zozereror_game_Screen_makeContext(JNIEnv*, jclass, jint width,
                                                                                 jint height) {
    static EGLContext context = EGL_NO_CONTEXT;
    const EGLDisplay display =
        eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    // Initializing a display again does no harm, so each call may begin from here.
    eglInitialize(display, nullptr, nullptr);
    eglBindAPI(EGL_OPENGL_ES_API);
    // A context that is still current is merely marked for deletion, so it is released before it
    // is destroyed.
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (context != EGL_NO_CONTEXT) eglDestroyContext(display, context);

    const EGLint wanted[] = {EGL_SURFACE_TYPE,
                             EGL_PBUFFER_BIT,
                             EGL_RENDERABLE_TYPE,
                             EGL_OPENGL_ES2_BIT,
                             EGL_RED_SIZE,
                             8,
                             EGL_GREEN_SIZE,
                             8,
                             EGL_BLUE_SIZE,
                             8,
                             EGL_ALPHA_SIZE,
                             8,
                             EGL_STENCIL_SIZE,
                             8,
                             EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
    EGLConfig kind;
    EGLint found = 0;
    // EGL counts finding nothing as a success, so the number found has to be looked at as well.
    if (!eglChooseConfig(display, wanted, &kind, 1, &found) || found == 0) return JNI_FALSE;
    context = eglCreateContext(display, kind, EGL_NO_CONTEXT, version);
    const EGLSurface surface = eglCreatePbufferSurface(display, kind, size);
    return eglMakeCurrent(display, surface, surface, context);
}

// Without a window nothing is swapped, and what was drawn would wait in memory for somebody to ask.
extern "C" JNIEXPORT void JNICALL Java_com_zozereror_game_Screen_show(JNIEnv*, jclass) { glFinish(); }

// From the lower left, as OpenGL has them.
extern "C" JNIEXPORT jintArray JNICALL Java_com_zozereror_game_Screen_pixels(JNIEnv* java, jclass, jint width,
                                                                             jint height) {
    // One jint holds the four bytes of a pixel, red first in memory. Rows are thus multiples of
    // four bytes and need no padding under OpenGL's default pack alignment.
    std::vector<jint> pixels(static_cast<std::size_t>(width) * height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const jintArray array = java->NewIntArray(static_cast<jsize>(pixels.size()));
    // NewIntArray gives null with an OutOfMemoryError pending, which Java throws once this
    // returns.
    if (array) java->SetIntArrayRegion(array, 0, static_cast<jsize>(pixels.size()), pixels.data());
    return array;
}
