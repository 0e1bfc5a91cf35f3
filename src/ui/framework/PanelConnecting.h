// Turns while the game waits for somebody else, and covers all buttons: until nobody waits any more.
//
//     const PanelConnecting::Waiting waits(Texts::Get("k_CONNECT_STATS"));
//     LeaguePromo::Register(league, details, PanelConnecting::Awaited(answer));
#pragma once

#include "engine/data/Texts.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/PanelBase.h"

#include <memory>

class Label;
class Scene;
enum class LoadMode : int;

class PanelConnecting : public PanelBase
{
public:
    /// Somebody who waits until he has ended, or goes: what he waits for may never come. Another scene doesn't wait
    /// with him. The newest one's text is shown.
    class Waiting
    {
    public:
        explicit Waiting(std::string text); // it may be empty
        ~Waiting() { End(); }
        Waiting(const Waiting&) = delete;
        Waiting& operator=(const Waiting&) = delete;
        void End();

    private:
        friend PanelConnecting;
        const std::string m_text;
    };
    /// The same answer, for which the player waits: until it comes, or nobody is left who could give it. What it opens
    /// comes before the popup in which he has asked.
    template <class Answer> static auto Awaited(Answer answer, std::string text = Texts::Get("k_CONNECT_MISC"))
    {
        return [answer, waits = std::make_shared<Waiting>(std::move(text)),
                pressed = Ref(UiPointer::Handling())](const auto&... told) {
            waits->End();
            UiPointer::HandleFor(pressed, [&] { answer(told...); });
        };
    }
    static bool IsNeeded() { return !m_waiting.empty(); }

    Ref<SceneObject> objAnim;
    Ref<Label> labelConnect;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;

private:
    static inline auto& m_waiting = *new std::vector<const Waiting*>; // the newest one last
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    void OnSceneLoaded(Scene& scene, LoadMode mode);
    void Refresh();
    Routine HideAfterFrame();
};
