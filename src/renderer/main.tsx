import './themes/sheet/sheet.css';
import { createRoot } from 'react-dom/client';
import { applyRememberedAppearance } from './themes/appearance.ts';
import { Welcome } from './welcome/welcome.tsx';

applyRememberedAppearance();
const root = document.getElementById('root');
if (root) createRoot(root).render(<Welcome />);
