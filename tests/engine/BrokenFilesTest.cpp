/*
 * Feeds damaged, oversized and contradictory files to the loaders of scenes, pictures, fonts and
 * particles, and passes if they cope. tryDamaged makes reproducible variants of a good file and
 * hands each to a callback, which loads it and, for scenes and particles, also lets it run on the
 * stage. The log sink set up by the fixture counts warnings and worse, so tests can check that bad
 * input was reported as well as survived. Files written to the temporary folder are found by the
 * loaders because it is first in the search path.
 */
#include "engine/Particles.h"
#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

namespace {

// Whatever arrives in a file: a line in the log and nothing shown, never a crash.
class BrokenFilesTest : public StageTest {
protected:
    void SetUp() override {
        setLogSink([this](LogLevel level, std::string_view) { complaints += level >= LogLevel::Warning; });
        Files::addSearchPathInFront(folder.path());
    }
    // The sink holds a pointer to this fixture and must be gone before the fixture is.
    void TearDown() override { setLogSink(nullptr); }

    // Damages the text in many ways, the same on every run.
    template <class Use>
    void tryDamaged(const std::string& good, int times, Use use) {
        // Unsigned arithmetic wraps, so the sequence is well defined. The low bits of such a
        // generator repeat quickly and are shifted out. The first state is 1025555898, which
        // shifted is 4006077, and modulo 8 that is 5, so the first text takes up to six hits.
        unsigned state = 7;
        const auto random = [&](std::size_t below) {
            state = state * 1664525u + 1013904223u;
            return (state >> 8) % std::max<std::size_t>(1, below);
        };
        for (int i = 0; i < times; ++i) {
            std::string bad = good;
            // One to eight hits, fewer if a cut leaves nothing, since there would be no position
            // left to choose.
            for (std::size_t hits = 1 + random(8); hits-- > 0 && !bad.empty();) {
                const std::size_t at = random(bad.size());
                switch (random(4)) {
                    case 0:
                        bad[at] = static_cast<char>(random(256));
                        break;
                    case 1:
                        bad.erase(at, 1 + random(20));
                        break;
                    case 2:
                        // substr makes a copy first, so the text can be inserted into itself. Both
                        // substr and erase stop at the end of the text if the length reaches
                        // beyond it.
                        bad.insert(at, bad.substr(random(bad.size()), random(30)));
                        break;
                    default:
                        bad.resize(at);
                        break;
                }
            }
            use(bad);
        }
    }

    TempDir folder;
    int complaints = 0;
};

TEST_F(BrokenFilesTest, sceneFiles) {
    const std::string good = R"(node tag=1 size=100,100
  label m_pLabel at=10,20 fontsize=20 text="Hello" outline=#ff0000,2
    @Default 0 scale=0
    @Default 0.5 scale=1 ease=backout
  menu at=0,0
    item on=onTap picture=ui/kit/close.png
  slice picture=ui/kit/panel.png insets=10,10,10,10 size=300,200
  bar picture=ui/kit/bar_red.png percent=50
  timeline Default start length=1 call=0.5,onStep
)";
    tryDamaged(good, 2000, [&](const std::string& bad) {
        folder.write("ccb/bad.ccbi", bad);
        // Each round writes the same name, so a scene kept from the round before would hide the
        // new damage.
        SceneFile::forgetAll();
        // Damage may leave a file that still loads but holds odd values, which would show only
        // when the scene runs and is drawn.
        if (const Ref<Node> node = SceneFile::load("bad")) {
            director.run(node);
            pass(0.1, 20);
            Canvas canvas;
            director.draw(canvas);
        }
    });
    // Guards the test itself: without complaints the damage would not have reached the parser.
    EXPECT_GT(complaints, 100);
    EXPECT_EQ(SceneFile::load("missing"), nullptr);
}

TEST_F(BrokenFilesTest, picturesAndFonts) {
    tryDamaged(*Files::read("ui/kit/close.png"), 500,
               [&](const std::string& bad) { Image::decode(bad, "bad"); });
    tryDamaged(*Files::read("ui/atlaslabel/cg.fnt"), 300, [&](const std::string& bad) {
        const std::string name = "bad" + std::to_string(complaints) + ".fnt";
        folder.write(name, bad);
        make<BitmapLabel>("123×", name);
    });
    // The font is cut to at most 200000 bytes before any damage is done, which keeps 40 rounds
    // cheap.
    const std::string font = Files::read("fonts/fallback.ttf")->substr(0, 200000);
    int number = 0;
    tryDamaged(font, 40, [&](const std::string& bad) {
        const std::string name = "bad" + std::to_string(++number);
        folder.write("fonts/" + name + ".ttf", bad);
        make<Label>("Wörter 探索", Label::Style{.font = name});
    });
}

TEST_F(BrokenFilesTest, particleFiles) {
    int number = 0;
    tryDamaged(*Files::read("particles/flame.plist"), 500, [&](const std::string& bad) {
        const std::string name = "bad" + std::to_string(++number) + ".plist";
        folder.write(name, bad);
        if (const Ref<Particles> particles = Particles::create(name)) {
            director.run(particles);
            pass(0.5, 10);
            // Whatever number the damaged file asks for, the particles alive stay within this
            // bound.
            EXPECT_LE(particles->count(), 2000);
        }
    });
}

TEST_F(BrokenFilesTest, picturesAreJudgedByTheirHeader) {
    const auto load = [](const std::string& name) {
        // The path is relative to the working directory, so the tests have to be started from the
        // folder that holds tests.
        return Image::load(std::filesystem::absolute("tests/engine/pictures/" + name).string());
    };
    EXPECT_FALSE(load("claims_huge.png"));
    EXPECT_FALSE(load("claims_huge.jpg"));
    EXPECT_FALSE(Image::decode(R"(<svg width="30" height="30"><rect width="9" height="9"/></svg>)", "a.png"));
    // One complaint for each of the three refusals above.
    EXPECT_EQ(complaints, 3);

    // Alpha is the highest byte and red the lowest. The keyed pixel loses its colour along with
    // its alpha and becomes 0.
    EXPECT_EQ(load("grey_keyed.png").value().pixels, (std::vector<std::uint32_t>{0, 0xff808080}));
    const std::uint32_t red = load("red_cmyk.jpg").value().pixels[0];
    // JPEG is lossy, so the colours may be off by 6, while alpha has to be exact.
    EXPECT_NEAR(red & 255, 200, 6);
    EXPECT_NEAR(red >> 8 & 255, 40, 6);
    EXPECT_EQ(red >> 24, 255u);
}

TEST_F(BrokenFilesTest, numbersOutOfRange) {
    // 3e38 still fits a float but no integer, so it must be limited before it is converted; the
    // opacity ends at 255.
    folder.write("ccb/odd.ccbi", "label text=A outline=#000000,10000 opacity=3e38 priority=-3e38");
    const Ref<Node> label = SceneFile::load("odd");
    director.run(label);
    Canvas canvas;
    director.draw(canvas);
    EXPECT_EQ(label->opacity(), 255);

    ASSERT_TRUE(Image(8, 8).savePng(folder / "odd.png"));
    // x and width are each the largest 32-bit int, so their sum would overflow, and the picture is
    // just 8 wide. The label still gets its width of 5 from xadvance.
    folder.write("odd.fnt",
                 "page file=\"odd.png\"\nchar id=-1 width=4 height=4\nchar id=65 x=2147483647 "
                 "width=2147483647 height=4 xadvance=5\n");
    EXPECT_EQ(make<BitmapLabel>("A", folder / "odd.fnt")->size().width, 5);
}

TEST_F(BrokenFilesTest, aSceneFileThatHoldsItself) {
    // Each mirror holds two more, so ten levels down there would be 1024. Loading has to give up
    // at some depth, complain, and still return the outer node.
    folder.write("ccb/mirror.ccbi", "node\n  Mirror\n  Mirror");
    SceneFile::registerClass("Mirror", [] { return SceneFile::load("mirror"); });
    EXPECT_TRUE(SceneFile::load("mirror"));
    EXPECT_GT(complaints, 0);
}

}  // namespace
