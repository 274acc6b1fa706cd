// Templates, scenes and other content files.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "LogCapture.h"
#include "engine/Content.h"
#include "engine/Template.h"
#include "engine/World.h"

using namespace engine;

namespace {

// Shared by all lamps as a record of their calls in order; SetUp empties it for each test.
std::vector<std::string> loads;

class Lamp : public Behaviour {
public:
    static void Declare(Declaration& declare) {
        declare.Field("power", &Lamp::power);
        declare.Field("color", &Lamp::color);
        declare.Field("next", &Lamp::next);
        declare.Field("all", &Lamp::all);
    }
    void Created() override { loads.push_back(node.name + " created"); }
    void SceneLoaded() override { loads.push_back(node.name + " loaded"); }
    void Removed() override { loads.push_back(node.name + " removed"); }

    float power = 1;
    Color color;
    Ref<Lamp> next;
    std::vector<Ref<Node>> all;
};

class ContentFiles : public testing::Test {
protected:
    void SetUp() override {
        // The component can be written as <Lamp> within a node, and the element <lamp> is a node
        // that has one from the start. Both have to be known before a template is read.
        RegisterComponents({&TypeOf<Lamp>()});
        RegisterElement("lamp", {&TypeOf<Lamp>()});
        std::filesystem::create_directories(folder / "Scenes");
        // Paths of templates and scenes are looked up from here, so the folder must exist and be
        // set before a test writes or loads.
        SetContentFolder(folder);
        loads.clear();
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
    void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }

    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "content";
    World world;
};

TEST_F(ContentFiles, ATemplateCarriesComponentsWithFieldsAndReferences) {
    // "first" names "second" before that node has been read, so references can be resolved only
    // when all nodes are there. The same name serves a Ref to a component and a Ref to a node.
    Write("street.xml", R"(<node tag="Street">
        <lamp name="first" power="2.5" color="ff8000" next="second" all="first second"/>
        <node name="second" position="1 2 3" active="false"><Lamp power="4"/></node>
    </node>)");
    const Ref<Node> street = Instantiate(LoadTemplate("street"));
    EXPECT_EQ(street->name, "street(Clone)");
    EXPECT_EQ(street->tag, "Street");
    const Ref<Lamp> lamp = street->At("first")->Get<Lamp>();
    EXPECT_EQ(lamp->power, 2.5f);
    EXPECT_EQ(lamp->color.b, 0);
    EXPECT_EQ(lamp->next, street->At("second")->Get<Lamp>());
    EXPECT_EQ(lamp->next->power, 4);
    ASSERT_EQ(lamp->all.size(), 2u);
    EXPECT_EQ(lamp->all[1]->localPosition, (Vector3{1, 2, 3}));
    // The second lamp is inactive and isn't told that it was created, though its fields are set.
    EXPECT_EQ(loads, std::vector<std::string>{"first created"});
}

TEST_F(ContentFiles, AMistakeIsToldWithFileAndLineAndCostsOnlyItself) {
    const LogCapture log;
    Write("bad.xml", "<node>\n<lamp name='a' power='nan'/>\n<lump/>\n<lamp name='b' next='nobody' glow='1'/>\n</node>");
    Write("torn.xml", "<node>\n<lamp\n</node>");
    // Even the unknown <lump> leaves a node, so three children remain.
    EXPECT_EQ(Instantiate(LoadTemplate("bad"))->ChildCount(), 3);
    EXPECT_TRUE(log.Has("bad.xml:2: <lamp> can't have power=\"nan\""));
    EXPECT_TRUE(log.Has("bad.xml:3: unknown element <lump>"));
    EXPECT_TRUE(log.Has("bad.xml:4: <lamp> can't have next=\"nobody\""));
    EXPECT_TRUE(log.Has("bad.xml:4: <lamp> can't have glow=\"1\""));
    EXPECT_FALSE(LoadTemplate("torn"));
    EXPECT_TRUE(log.Has("torn.xml:"));
    EXPECT_FALSE(LoadTemplate("missing"));
    // Four complaints about bad.xml and one about torn.xml: a template that doesn't exist gives
    // null without a line in the log.
    EXPECT_EQ(log.Lines().size(), 5u);
}

TEST_F(ContentFiles, WhatTemplatesShareStandsInAFileOfItsOwn) {
    const LogCapture log;
    // {power=3} has a default for uses that don't give a value, {glass} has none, and {name} also
    // works in the middle of a text.
    Write("post.xml", "<lamp power='{power=3}' color='{glass}'><node name='foot {name}'/></lamp>");
    // A part that uses itself would never end, so the inner use must be refused.
    Write("loop.xml", "<use part='loop'/>");
    Write("street.xml", R"(<node>
        <use part="post" name="first" glass="ff0000" position="1 0 0"><lamp name="sign"/></use>
        <use part="post" name="second" glass="00ff00" power="5"/>
        <use part="nothing" name="third"/>
        <use part="loop" name="fourth"/>
    </node>)");
    const Ref<Node> street = Instantiate(LoadTemplate("street"));
    const Ref<Node> first = street->At("first"), second = street->At("second");
    // The first use gives no power and gets the default 3, the second gives 5. Position belongs to
    // the node that the part makes, and the sign inside <use> becomes its child.
    EXPECT_EQ(first->Get<Lamp>()->power, 3);
    EXPECT_EQ(first->Get<Lamp>()->color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(first->localPosition.x, 1);
    EXPECT_TRUE(first->At("foot first"));
    EXPECT_TRUE(first->At("sign")->Get<Lamp>());
    EXPECT_EQ(second->Get<Lamp>()->power, 5);
    EXPECT_TRUE(log.Has("street.xml:4: there is no part \"nothing\""));
    EXPECT_TRUE(log.Has("loop.xml:1: \"loop\" can't be a part here"));
}

TEST_F(ContentFiles, APartTakesWhatAnElementTakes) {
    const LogCapture log;
    // The part asks for "powerful", which nobody gives, so its own power would be 3. The power and
    // color of <use> are then set over the part's own values, and only glow, which a lamp doesn't
    // have, is complained about.
    Write("post.xml", "<lamp power='{powerful=3}' color='0000ff'/>");
    Write("street.xml", "<node><use part='post' name='first' power='5' color='ff0000' glow='1'/></node>");
    const Ref<Lamp> lamp = Instantiate(LoadTemplate("street"))->At("first")->Get<Lamp>();
    EXPECT_EQ(lamp->power, 5) << "a word that only begins alike is another one";
    EXPECT_EQ(lamp->color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Has("street.xml:1: <use> can't have glow=\"1\""));
}

std::string Repeated(std::string_view text, int count) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

TEST_F(ContentFiles, WhatNobodyWouldWriteDoesNoHarm) {
    // This is UTF-16 with its byte order mark. It has to be refused with a message instead of
    // being read as single bytes.
    std::string wide = "\xFF\xFE";  // two bytes for each letter
    for (const char letter : std::string_view("<node><lamp power='much'/></node>")) wide += {letter, '\0'};
    Write("twice.xml", "<node><use part='twice'/><use part='twice'/></node>");
    // Small files can ask for a great deal: three nested repeats of 1000 would make a billion
    // nodes. Number and depth of elements therefore have limits, and the depth has to be checked
    // before recursion uses up the stack.
    const struct {
        std::string text;
        const char* complaint;  // of a template that isn't made
    } cases[] = {
        {wide, "odd1.xml:1: "},
        {"<node><node repeat='1000'><node repeat='1000'><node repeat='1000'/></node></node></node>",
         "a template can't have more than"},
        {"<node>" + Repeated("<use part='twice'/>", 20000) + "</node>", "a template can't have more than"},
        {Repeated("<node>", 20000) + Repeated("</node>", 20000), "elements can't stand within more than"},
    };
    // Files are numbered from 1 in the order of the cases. The first case expects the name
    // odd1.xml and must stay first.
    for (int file = 0; const auto& [text, complaint] : cases) {
        const LogCapture log;
        const std::string name = "odd" + std::to_string(++file);
        Write(name + ".xml", text);
        EXPECT_FALSE(LoadTemplate(name)) << complaint;
        EXPECT_TRUE(log.Has(complaint)) << complaint;
    }
}

TEST_F(ContentFiles, PathsStayInsideTheContentFolder) {
    Write("conf.txt", "lang = enus");
    EXPECT_EQ(ContentText("conf"), "lang = enus");
    EXPECT_FALSE(ContentText("nothing"));
    // This path leads out of the folder and back to a file that exists, so only the check of the
    // path can make it fail, not a missing file.
    const std::string outside = "../" + folder.filename().string() + "/conf";
    for (const std::string& path : {outside, "Scenes/../" + outside, (folder / "conf").string(), std::string()}) {
        EXPECT_FALSE(ContentText(path)) << path;
    }
}

TEST_F(ContentFiles, ASceneLoadHappensAfterTheFrameAndOnlyKeptRootsSurvive) {
    Write("Scenes/city.xml",
          "<scene><lamp name='gate' next='inn'/><node name='square'><lamp name='inn'/></node></scene>");
    const Ref<Node> boot = CreateNode("boot"), old = CreateNode("old");
    boot->Add<Lamp>();
    old->Add<Lamp>();
    const Ref<Node> child = CreateNode("child", old);
    KeepAcrossLoads(boot);
    // Being kept counts only for roots: the child goes with its parent, although it was marked.
    KeepAcrossLoads(child);
    // Forgets the creation of the two lamps above, so that only the calls of the load are
    // compared.
    loads.clear();
    // A later request replaces an earlier one before the frame ends, so the missing scene is never
    // tried.
    LoadScene("nowhere");
    LoadScene("city");
    // The request alone removes nothing; code that runs in the same frame can still use its nodes.
    EXPECT_TRUE(old);
    world.Frame(0.1);
    // The old scene is cleared before the new one is made. Only the kept lamp hears SceneLoaded;
    // the new ones hear Created.
    EXPECT_EQ(loads, (std::vector<std::string>{"old removed", "gate created", "inn created", "boot loaded"}));
    EXPECT_EQ(world.SceneName(), "city");
    EXPECT_FALSE(old || child);
    EXPECT_EQ(FindNode("gate")->Get<Lamp>()->next->node.name, "inn");
}

TEST_F(ContentFiles, AMissingSceneLeavesTheGameWhereItIs) {
    const LogCapture log;
    const Ref<Node> here = CreateNode("here");
    LoadScene("nowhere");
    world.Frame(0.1);
    // The file has to be found before the old nodes are removed, or the player would be left with
    // an empty world.
    EXPECT_TRUE(here);
    EXPECT_TRUE(log.Has("there is no scene \"nowhere\""));
}

}  // namespace
